const TICK_MS = 2000;
/** A busy page is late too, but not by as much. */
const SLEPT_MS = 15_000;

const listeners = new Set<() => void>();
let timer: ReturnType<typeof setInterval>;
let lastTick = 0;

/**
 * Calls back soon after the computer has slept, until the returned function is called. Timers may stand still
 * meanwhile and then go on as if nothing had been missed; only the clock tells.
 */
export function onWake(listener: () => void): () => void {
  if (listeners.size === 0) {
    lastTick = Date.now();
    timer = setInterval(tick, TICK_MS);
  }
  // Of its own, so that a function may subscribe twice.
  const entry = () => listener();
  listeners.add(entry);
  return () => {
    listeners.delete(entry);
    if (listeners.size === 0) clearInterval(timer);
  };
}

function tick(): void {
  // Browsers slow the timers of a hidden page down. When it is seen again, it has slept too.
  if (document.visibilityState === "hidden") return;
  const now = Date.now();
  const pausedMs = now - lastTick;
  lastTick = now;
  if (pausedMs > SLEPT_MS) for (const listener of [...listeners]) listener();
}
