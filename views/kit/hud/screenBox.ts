/** In output pixels. */
export interface ScreenBox {
  x0: number;
  y0: number;
  x1: number;
  y1: number;
}

/**
 * `x` and `y` are the middle: 50, 20, 40, 10 gives 30 to 70 across and 15 to 25 down.
 */
export function boxAround(x: number, y: number, width: number, height: number): ScreenBox {
  return { x0: x - width / 2, y0: y - height / 2, x1: x + width / 2, y1: y + height / 2 };
}

/** Boxes that only touch don't overlap. */
export function overlapsAny(box: ScreenBox, others: readonly ScreenBox[]): boolean {
  for (const other of others) {
    if (box.x0 < other.x1 && other.x0 < box.x1 && box.y0 < other.y1 && other.y0 < box.y1) return true;
  }
  // An empty list ends here too.
  return false;
}
