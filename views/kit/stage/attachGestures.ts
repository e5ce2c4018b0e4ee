export interface Gestures {
  /** The primary button went down. */
  onPress?(): void;
  /** With the pixels moved since the press. */
  onDrag(dx: number, dy: number): void;
  onClick(event: PointerEvent): void;
  onWheel(deltaY: number): void;
}

/** A hand that wobbles less than this is still clicking. */
const DRAG_THRESHOLD_PX = 5;

/** Tells clicks from drags on a canvas, and keeps the wheel from scrolling the page. Returns the way to stop. */
export function attachGestures(canvas: HTMLElement, gestures: Gestures): () => void {
  const listeners = new AbortController();
  const options = { signal: listeners.signal, passive: false };
  let press: { x: number; y: number; hasMoved: boolean } | null = null;

  const onDown = (event: PointerEvent) => {
    if (event.button !== 0) return;
    press = { x: event.clientX, y: event.clientY, hasMoved: false };
    gestures.onPress?.();
    // The browser lets go of the capture by itself when the pointer is lifted or canceled.
    canvas.setPointerCapture(event.pointerId);
  };
  const onMove = (event: PointerEvent) => {
    if (!press) return;
    const [dx, dy] = [event.clientX - press.x, event.clientY - press.y];
    press.hasMoved ||= Math.hypot(dx, dy) >= DRAG_THRESHOLD_PX;
    if (press.hasMoved) gestures.onDrag(dx, dy);
  };
  const onUp = (event: PointerEvent) => {
    const isClick = press !== null && !press.hasMoved;
    press = null;
    if (isClick) gestures.onClick(event);
  };
  const onWheel = (event: WheelEvent) => {
    event.preventDefault();
    gestures.onWheel(event.deltaY);
  };

  canvas.addEventListener("pointerdown", onDown, options);
  canvas.addEventListener("pointermove", onMove, options);
  canvas.addEventListener("pointerup", onUp, options);
  canvas.addEventListener("pointercancel", onUp, options);
  canvas.addEventListener("wheel", onWheel, options);
  return () => listeners.abort();
}
