export interface TextLook {
  font: string;
  color: string | CanvasGradient;
  /** Left unless given. */
  align?: CanvasTextAlign;
  /** Middle unless given. */
  baseline?: CanvasTextBaseline;
  /** A wider text is squeezed. */
  maxWidth?: number;
}

/** Leaves the font set. */
export function drawText(
  context: CanvasRenderingContext2D,
  text: string,
  x: number,
  y: number,
  { font, color, align = "left", baseline = "middle", maxWidth }: TextLook,
): void {
  context.font = font;
  context.fillStyle = color;
  context.textAlign = align;
  context.textBaseline = baseline;
  context.fillText(text, x, y, maxWidth);
}

/** Leaves the font set. */
export function textWidth(context: CanvasRenderingContext2D, text: string, font: string): number {
  context.font = font;
  return context.measureText(text).width;
}

/** Turned clockwise about its anchor. */
export function fillTurnedText(
  context: CanvasRenderingContext2D,
  text: string,
  x: number,
  y: number,
  angle: number,
): void {
  context.save();
  context.translate(x, y);
  context.rotate(angle);
  context.fillText(text, 0, 0);
  context.restore();
}

export function centreText(context: CanvasRenderingContext2D): void {
  context.textAlign = "center";
  context.textBaseline = "middle";
}
