const ALONE_AFTER_MS = 10_000;
const TOUCHES = ["pointermove", "pointerdown", "wheel", "keydown"];

/** By the page's clock. */
let touchedAtMs = 0;

/** Whether neither pointer nor keyboard has touched the window for a while. */
export function isLeftAlone(nowMs: number): boolean {
  return nowMs - touchedAtMs > ALONE_AFTER_MS;
}

export function followTouches(): void {
  const note = () => {
    touchedAtMs = performance.now();
  };
  for (const touch of TOUCHES) window.addEventListener(touch, note, { capture: true, passive: true });
}
