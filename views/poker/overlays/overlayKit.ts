import { circlePath, fillDisc, strokePath } from "#ui/kit/canvas/shapes";
import type { TextMeasurer } from "../../kit/hud/wrapLines";

// Every painter multiplies its sizes by `s`, and leaves the context as it found it.

export type Context = CanvasRenderingContext2D;

export interface Output {
  context: Context;
  width: number;
  height: number;
}

export const OVERLAY_INK = "#1d1712";
export const OVERLAY_PAPER = "#F7F0E0";
export const OVERLAY_GOLD = "#C9A55A";
export const OVERLAY_CREAM = "#F1E6CC";

/** The colors of a vote: on paper, on a chip, and on a dark ground. */
export const SIDE_LOOKS = {
  YES: { ink: "#15803D", chip: "#12804A", light: "#86EFAC" },
  NO: { ink: "#B91C1C", chip: "#B3122E", light: "#FCA5A5" },
} as const;

const CHIP_MARKS = "rgba(247, 240, 224, 0.95)";

export function sideOf(isYes: boolean): keyof typeof SIDE_LOOKS {
  return isYes ? "YES" : "NO";
}

/** Runs `draw` with a shadow, or with a glow where the color is bright. */
export function withShadow(
  context: Context,
  color: string,
  blur: number,
  drop: number,
  draw: () => void,
): void {
  context.shadowColor = color;
  context.shadowBlur = blur;
  context.shadowOffsetY = drop;
  draw();
  context.shadowColor = "transparent";
}

/** A chip seen from above. */
export function drawChipGlyph(
  context: Context,
  x: number,
  y: number,
  radius: number,
  color: string,
  isLit = true,
): void {
  context.save();
  if (!isLit) context.globalAlpha *= 0.22;
  fillDisc(context, x, y, radius, color);
  circlePath(context, x, y, 0.5 * radius);
  strokePath(context, CHIP_MARKS, Math.max(1, 0.12 * radius));
  context.setLineDash([0.45 * radius, 0.45 * radius]);
  circlePath(context, x, y, 0.8 * radius);
  strokePath(context, CHIP_MARKS, 0.32 * radius);
  context.restore();
}

/** In the context's current font. Keeps at least one character. */
export function ellipsize(context: TextMeasurer, text: string, width: number): string {
  if (context.measureText(text).width <= width) return text;
  const kept = [...text];
  while (kept.length > 1 && context.measureText(`${kept.join("")}…`).width > width) kept.pop();
  return `${kept.join("").trimEnd()}…`;
}

/** Where something of this size must begin so that it keeps `margin` from both ends of `room`. */
export function keepInside(start: number, size: number, room: number, margin: number): number {
  return Math.max(margin, Math.min(start, room - size - margin));
}

export function easeOut(progress: number): number {
  return 1 - (1 - Math.min(1, progress)) ** 3;
}
