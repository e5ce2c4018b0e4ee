import { isWindowVisible } from "../windowVisibility";

const HIDDEN_CHECK_MS = 500;

/** Calls back at each frame of the display until the returned function is called, and not while nobody can see it. */
export function onDisplayFrame(draw: (nowMs: number) => void): () => void {
  let frame = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const wait = () => {
    frame = requestAnimationFrame(step);
  };
  const step = (nowMs: number) => {
    if (!isWindowVisible()) {
      timer = setTimeout(wait, HIDDEN_CHECK_MS);
      return;
    }
    draw(nowMs);
    wait();
  };
  wait();
  return () => {
    cancelAnimationFrame(frame);
    clearTimeout(timer);
  };
}
