/*
 * Measures and paints a one-line speech bubble whose tail points at a spot below it. The caller
 * first gets a box from deskBubbleBox and then hands it to drawDeskBubble with the same text and
 * scale, since the width comes from the measured text. The age of the bubble alone decides how far
 * it has popped in or faded out, so nothing is kept between frames.
 */
import { clamp } from "#model/values/clamp";
import { drawBox } from "../../kit/hud/drawBox";
import { FONT_DISPLAY, fontSpec } from "../../kit/hud/fonts";
import type { ScreenBox } from "../../kit/hud/screenBox";
import { TONE_COLORS, type Tone } from "../../kit/hud/tones";
import type { Stage } from "../../kit/stage/Stage";

export interface DeskBubble {
  text: string;
  tone: Tone;
  age: number;
}

export type Output = Pick<Stage, "context" | "width" | "height" | "uiScale">;

export const BUBBLE_LIFE_S = 3.6;
export const BUBBLE_POP_S = 0.18;
const FADE_S = 0.4;
/** In pixels at a scale of 1. */
const SIZES = {
  font: 13,
  height: 29,
  padding: 11,
  margin: 8,
  rise: 8,
  tailLength: 7,
  tailHalfWidth: 6,
  tailInset: 14,
};

/** Where a bubble lies that stands on (x, y), kept within the picture's width. */
export function deskBubbleBox(
  { context, width: outputWidth, uiScale: u }: Output,
  text: string,
  x: number,
  y: number,
): ScreenBox {
  context.font = bubbleFont(u);
  const width = context.measureText(text).width + 2 * SIZES.padding * u;
  // A bubble 122 wide over x 0 would begin at -61 and is moved to the margin, 8.
  const x0 = clamp(x - width / 2, SIZES.margin * u, outputWidth - width - SIZES.margin * u);
  return { x0, x1: x0 + width, y0: y - SIZES.height * u, y1: y };
}

/** Its tail points towards `anchorX`. */
export function drawDeskBubble(
  { context, uiScale: u }: Output,
  { text, tone, age }: DeskBubble,
  box: ScreenBox,
  anchorX: number,
): void {
  const pop = Math.min(1, age / BUBBLE_POP_S);
  // The smaller of the two ramps wins: at 0.09 s alpha is 0.5 from the pop, from 0.18 s to 3.2 s
  // it is 1, and at 3.4 s it is 0.5 again from the fade. At age 0 and from 3.6 s on, nothing is
  // drawn.
  const alpha = Math.min(pop, (BUBBLE_LIFE_S - age) / FADE_S);
  if (alpha <= 0) return;
  const tailX = clamp(anchorX, box.x0 + SIZES.tailInset * u, box.x1 - SIZES.tailInset * u);
  context.save();
  // Starts above its place and sinks into it: half popped, it is still 4 px too high.
  context.translate(0, -(1 - pop) * SIZES.rise * u);
  context.globalAlpha = alpha;
  context.fillStyle = "rgba(8,11,20,0.86)";
  context.strokeStyle = TONE_COLORS[tone].edge;
  context.lineWidth = 1.5 * u;
  drawBox(context, box.x0, box.y0, box.x1 - box.x0, box.y1 - box.y0, 9 * u, true);
  // The path stays open, so the stroke draws just the two slanted edges, while the fill closes it.
  context.beginPath();
  context.moveTo(tailX - SIZES.tailHalfWidth * u, box.y1);
  context.lineTo(tailX, box.y1 + SIZES.tailLength * u);
  context.lineTo(tailX + SIZES.tailHalfWidth * u, box.y1);
  context.fill();
  context.stroke();
  context.font = bubbleFont(u);
  context.fillStyle = "#F1F5F9";
  context.textAlign = "left";
  context.textBaseline = "middle";
  context.fillText(text, box.x0 + SIZES.padding * u, (box.y0 + box.y1) / 2 + 0.5 * u);
  context.restore();
}

function bubbleFont(u: number): string {
  return fontSpec(600, SIZES.font * u, FONT_DISPLAY, true);
}
