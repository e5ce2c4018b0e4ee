import { Vector2 } from "three";

/** From −1 to 1 across the canvas, and from its bottom to its top. */
export function pointerToNdc(
  canvas: Element,
  clientX: number,
  clientY: number,
  into = new Vector2(),
): Vector2 {
  const { left, top, width, height } = canvas.getBoundingClientRect();
  return into.set(((clientX - left) / (width || 1)) * 2 - 1, 1 - ((clientY - top) / (height || 1)) * 2);
}

export function ndcToPixels({ x, y }: Vector2, width: number, height: number): [x: number, y: number] {
  return [((1 + x) / 2) * width, ((1 - y) / 2) * height];
}
