import { drawBox } from "./drawBox";
import { FONT_DISPLAY, fontSpec } from "./fonts";

export interface NameTag {
  /** Of the middle of the tag's lower edge. */
  x: number;
  y: number;
  label: string;
  color: string;
  dim?: boolean;
}

/** The caller spreads tags that would overlap. */
export function drawNameTags(context: CanvasRenderingContext2D, tags: readonly NameTag[], u: number): void {
  const height = 19 * u;
  context.save();
  context.font = fontSpec(700, 11 * u, FONT_DISPLAY, true);
  context.textAlign = "left";
  context.textBaseline = "middle";
  context.lineWidth = 1.5 * u;
  for (const { x, y, label, color, dim } of tags) {
    const width = context.measureText(label).width + 25 * u;
    const left = x - width / 2;
    const middle = y - height / 2;
    context.globalAlpha = dim ? 0.45 : 0.95;
    context.fillStyle = "rgba(8, 6, 18, 0.86)";
    context.strokeStyle = color;
    drawBox(context, left, y - height, width, height, height / 2, true);
    context.fillStyle = color;
    drawBox(context, left + 8 * u, middle - 3.5 * u, 7 * u, 7 * u, 3.5 * u);
    context.fillStyle = "#ffffff";
    context.fillText(label, left + 19 * u, middle);
  }
  context.restore();
}
