/**
 * Small helpers for painting on a 2D canvas, with points given as x and y in canvas units. The
 * shapes start a new path, so whatever path was open before is lost, and the fill helpers leave
 * their color set in the context.
 */
export type Point = readonly [x: number, y: number];

export function fillBlock(
  context: CanvasRenderingContext2D,
  color: string,
  x: number,
  y: number,
  w: number,
  h: number,
): void {
  context.fillStyle = color;
  context.fillRect(x, y, w, h);
}

export function fillDisc(
  context: CanvasRenderingContext2D,
  x: number,
  y: number,
  radius: number,
  color: string | CanvasGradient,
): void {
  context.fillStyle = color;
  context.beginPath();
  context.arc(x, y, radius, 0, 2 * Math.PI);
  context.fill();
}

/** With the context's current line style. */
export function strokeCircle(context: CanvasRenderingContext2D, x: number, y: number, radius: number): void {
  context.beginPath();
  context.arc(x, y, radius, 0, 2 * Math.PI);
  context.stroke();
}

/** With the context's current line style. */
export function strokeLine(context: CanvasRenderingContext2D, points: readonly Point[]): void {
  trace(context, points);
  context.stroke();
}

/** Leaves the path in the context, for an outline. */
export function fillPolygon(
  context: CanvasRenderingContext2D,
  points: readonly Point[],
  color: string,
): void {
  trace(context, points);
  context.closePath();
  context.fillStyle = color;
  context.fill();
}

/**
 * Starts at the top corner and runs clockwise on screen; the closing edge is left to
 * `fillPolygon`.
 */
export function diamond(x: number, y: number, halfWidth: number, halfHeight: number): Point[] {
  return [
    [x, y - halfHeight],
    [x + halfWidth, y],
    [x, y + halfHeight],
    [x - halfWidth, y],
  ];
}

/** Turned clockwise about its anchor. */
export function fillTurnedText(
  context: CanvasRenderingContext2D,
  text: string,
  x: number,
  y: number,
  angle: number,
): void {
  // Restoring drops the shift and turn, which would otherwise add up from text to text.
  context.save();
  context.translate(x, y);
  context.rotate(angle);
  context.fillText(text, 0, 0);
  context.restore();
}

/**
 * Stays in force until changed or restored.
 */
export function centreText(context: CanvasRenderingContext2D): void {
  context.textAlign = "center";
  context.textBaseline = "middle";
}

function trace(context: CanvasRenderingContext2D, points: readonly Point[]): void {
  context.beginPath();
  // On an empty path the first `lineTo` only sets the starting point, so no `moveTo` is needed.
  for (const [x, y] of points) context.lineTo(x, y);
}
