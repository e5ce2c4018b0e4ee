// First the context, then the shape, then how it is filled or outlined.

export type Point = readonly [x: number, y: number];

export function circlePath(context: CanvasRenderingContext2D, x: number, y: number, radius: number): void {
  context.beginPath();
  context.arc(x, y, radius, 0, 2 * Math.PI);
}

export function linePath(context: CanvasRenderingContext2D, points: readonly Point[]): void {
  context.beginPath();
  for (const [x, y] of points) context.lineTo(x, y);
}

export function ellipsePath(
  context: CanvasRenderingContext2D,
  x: number,
  y: number,
  rx: number,
  ry: number,
): void {
  context.beginPath();
  context.ellipse(x, y, rx, ry, 0, 0, 2 * Math.PI);
}

export function roundRectPath(
  context: CanvasRenderingContext2D,
  x: number,
  y: number,
  width: number,
  height: number,
  radius: number,
): void {
  context.beginPath();
  context.roundRect(x, y, width, height, radius);
}

/** A frame that keeps `inset` from every edge of a picture. */
export function framePath(
  context: CanvasRenderingContext2D,
  width: number,
  height: number,
  inset: number,
  radius = 0,
): void {
  roundRectPath(context, inset, inset, width - 2 * inset, height - 2 * inset, radius);
}

/** Fills the context's current path. */
export function fillPath(context: CanvasRenderingContext2D, fill: string | CanvasGradient): void {
  context.fillStyle = fill;
  context.fill();
}

/** Outlines the context's current path. */
export function strokePath(
  context: CanvasRenderingContext2D,
  color: string | CanvasGradient,
  lineWidth: number,
): void {
  context.strokeStyle = color;
  context.lineWidth = lineWidth;
  context.stroke();
}

export function fillBlock(
  context: CanvasRenderingContext2D,
  x: number,
  y: number,
  width: number,
  height: number,
  fill: string | CanvasGradient,
): void {
  context.fillStyle = fill;
  context.fillRect(x, y, width, height);
}

export function fillDisc(
  context: CanvasRenderingContext2D,
  x: number,
  y: number,
  radius: number,
  fill: string | CanvasGradient,
): void {
  circlePath(context, x, y, radius);
  fillPath(context, fill);
}

/** Leaves the path in the context, for an outline. */
export function fillPolygon(
  context: CanvasRenderingContext2D,
  points: readonly Point[],
  fill: string | CanvasGradient,
): void {
  linePath(context, points);
  context.closePath();
  fillPath(context, fill);
}

/** With the context's current line style. */
export function strokeCircle(context: CanvasRenderingContext2D, x: number, y: number, radius: number): void {
  circlePath(context, x, y, radius);
  context.stroke();
}

/** With the context's current line style. */
export function strokeLine(context: CanvasRenderingContext2D, points: readonly Point[]): void {
  linePath(context, points);
  context.stroke();
}

export function diamond(x: number, y: number, halfWidth: number, halfHeight: number): Point[] {
  return [
    [x, y - halfHeight],
    [x + halfWidth, y],
    [x, y + halfHeight],
    [x - halfWidth, y],
  ];
}
