import { FONT_DISPLAY, FONT_MONO } from "../../kit/hud/fonts";
import { type TextMeasurer, wrapLines } from "../../kit/hud/wrapLines";

export interface TextOptions {
  align?: CanvasTextAlign;
  baseline?: CanvasTextBaseline;
  weight?: number;
  mono?: boolean;
}

export function drawText(
  context: CanvasRenderingContext2D,
  text: string,
  x: number,
  y: number,
  size: number,
  color: string,
  options: TextOptions = {},
): void {
  setFont(context, size, options);
  context.textAlign = options.align ?? "left";
  context.textBaseline = options.baseline ?? "middle";
  context.fillStyle = color;
  context.fillText(text, x, y);
}

/** Sets the font in which `drawText` writes with the same size and options. */
export function setFont(
  context: CanvasRenderingContext2D,
  size: number,
  { weight = 600, mono = false }: TextOptions = {},
): void {
  context.font = `${weight} ${size}px ${mono ? FONT_MONO : FONT_DISPLAY}`;
}

/** How wide `drawText` writes it. */
export function textWidth(
  context: CanvasRenderingContext2D,
  text: string,
  size: number,
  options?: TextOptions,
): number {
  setFont(context, size, options);
  return context.measureText(text).width;
}

/** In the context's current font. Keeps at least four characters. */
export function ellipsizeText(context: TextMeasurer, text: string, width: number): string {
  if (context.measureText(text).width <= width) return text;
  let kept = text;
  while (kept.length > 4 && context.measureText(`${kept}…`).width > width) kept = kept.slice(0, -1);
  return `${kept}…`;
}

/** Breaks at blanks and at line breaks; a word that is too wide stands alone. */
export function wrapDialogue(context: TextMeasurer, text: string, width: number): string[] {
  return text.split("\n").flatMap((paragraph) => wrapLines(context, paragraph, width));
}
