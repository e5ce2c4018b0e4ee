/**
 * Small helpers for drawing on a 2D canvas: they set fonts and styles, write text, and outline or
 * fill a path. Build a path first, for example with `circlePath`, then pass the context to
 * `fillPath`, `strokePath` or both. None of them restores the context, so their styles stay set
 * for later drawing.
 */
export const FONT_SERIF = 'Georgia, "Times New Roman", "Liberation Serif", serif';

export interface Lettering {
  font: string;
  color: string | CanvasGradient;
  align?: CanvasTextAlign;
  /** A wider text is squeezed. */
  maxWidth?: number;
}

export function serifItalic(px: number, weight = 700): string {
  return `italic ${weight} ${Math.round(px)}px ${FONT_SERIF}`;
}

/** `y` is the middle of the line. Returns the text's width. */
export function drawText(
  context: CanvasRenderingContext2D,
  text: string,
  x: number,
  y: number,
  { font, color, align = "left", maxWidth }: Lettering,
): number {
  // Measuring also sets the font that `fillText` needs below. The width is the natural one: a text
  // of 140 squeezed into a `maxWidth` of 100 still returns 140.
  const width = textWidth(context, text, font);
  context.fillStyle = color;
  context.textAlign = align;
  context.textBaseline = "middle";
  context.fillText(text, x, y, maxWidth);
  return width;
}

/** Leaves the font set. */
export function textWidth(context: CanvasRenderingContext2D, text: string, font: string): number {
  context.font = font;
  return context.measureText(text).width;
}

/** Outlines the context's current path. */
export function strokePath(context: CanvasRenderingContext2D, color: string, lineWidth: number): void {
  context.strokeStyle = color;
  context.lineWidth = lineWidth;
  context.stroke();
}

export function fillPath(context: CanvasRenderingContext2D, color: string | CanvasGradient): void {
  context.fillStyle = color;
  context.fill();
}

export function circlePath(context: CanvasRenderingContext2D, x: number, y: number, radius: number): void {
  // Drops the earlier path, which would otherwise be drawn again along with the circle.
  context.beginPath();
  context.arc(x, y, radius, 0, 2 * Math.PI);
}
