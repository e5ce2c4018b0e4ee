/** A sleep takes at most one step away. */
const STEP_MS = 1000;

/**
 * A timer that counts only while this process runs. On some systems the plain ones go on while the computer sleeps:
 * at waking a request would time out before its reply, which may be there already, is read. Returns what cancels it.
 */
export function startAwakeTimer(pauseMs: number, run: () => void): () => void {
  let timer: NodeJS.Timeout;
  const wait = (leftMs: number) => {
    timer = setTimeout(() => (leftMs > STEP_MS ? wait(leftMs - STEP_MS) : run()), Math.min(leftMs, STEP_MS));
  };
  wait(pauseMs);
  return () => clearTimeout(timer);
}
