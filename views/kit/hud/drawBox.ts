import { roundRectPath } from "#ui/kit/canvas/shapes";

/** A rounded box in the context's current fill, and in its stroke too when it is outlined. */
export function drawBox(
  context: CanvasRenderingContext2D,
  x: number,
  y: number,
  width: number,
  height: number,
  radius: number,
  isOutlined = false,
): void {
  roundRectPath(context, x, y, width, height, radius);
  context.fill();
  if (isOutlined) context.stroke();
}
