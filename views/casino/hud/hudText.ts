import { FONT_DISPLAY, FONT_MONO } from "../../kit/hud/fonts";
import { type TextMeasurer, wrapLines } from "../../kit/hud/wrapLines";

export function hudFont(size: number, weight = 600): string {
  return `${weight} ${size}px ${FONT_DISPLAY}`;
}

export function monoFont(size: number, weight = 600): string {
  return `${weight} ${size}px ${FONT_MONO}`;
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
