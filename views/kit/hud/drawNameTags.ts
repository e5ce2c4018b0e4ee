import { drawBox } from "./drawBox";
import { FONT_DISPLAY, fontSpec } from "./fonts";
import { boxAround, type ScreenBox } from "./screenBox";

export interface NameTag {
  /** Of the middle of the tag's lower edge. */
  x: number;
  y: number;
  label: string;
  color: string;
  dim?: boolean;
}

const HEIGHT = 19;
/** What a tag is wider than its label. */
const PADDING = 25;
const DIM_EDGE = "rgba(148, 163, 184, 0.45)";

/** Where `drawNameTags` would draw the tag. */
export function nameTagBox(
  context: CanvasRenderingContext2D,
  { x, y, label }: NameTag,
  u: number,
): ScreenBox {
  context.font = tagFont(u);
  return boxAround(x, y - (HEIGHT * u) / 2, context.measureText(label).width + PADDING * u, HEIGHT * u);
}

/** The caller spreads tags that would overlap. */
export function drawNameTags(context: CanvasRenderingContext2D, tags: readonly NameTag[], u: number): void {
  const height = HEIGHT * u;
  context.save();
  context.font = tagFont(u);
  context.textAlign = "left";
  context.textBaseline = "middle";
  context.lineWidth = 1.5 * u;
  for (const { x, y, label, color, dim } of tags) {
    const width = context.measureText(label).width + PADDING * u;
    const left = x - width / 2;
    const middle = y - height / 2;
    context.globalAlpha = 0.95;
    context.fillStyle = "rgba(8, 6, 18, 0.86)";
    context.strokeStyle = dim ? DIM_EDGE : color;
    drawBox(context, left, y - height, width, height, height / 2, true);
    // Only the lettering is dimmed: through a faded plate, whatever lies behind would make it unreadable.
    if (dim) context.globalAlpha = 0.6;
    context.fillStyle = color;
    drawBox(context, left + 8 * u, middle - 3.5 * u, 7 * u, 7 * u, 3.5 * u);
    context.fillStyle = "#ffffff";
    context.fillText(label, left + 19 * u, middle);
  }
  context.restore();
}

function tagFont(u: number): string {
  return fontSpec(700, 11 * u, FONT_DISPLAY, true);
}
