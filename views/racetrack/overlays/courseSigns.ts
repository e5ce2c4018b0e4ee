/*
 * Letters lane labels, badges and plaques over one frame of the course. Each painter sets its
 * font, measures, builds a box round the anchor and passes both to `claim`, which refuses the spot
 * or shifts anchor and box inward and records the room taken. Painting starts only after that, so
 * signs drawn earlier win the space. The painters set no text alignment themselves: the context
 * must already centre text on the anchor. The caller's point is changed in place.
 */
import { clamp } from "#model/values/clamp";
import { drawBox } from "../../kit/hud/drawBox";
import { FONT_MONO, fontSpec } from "../../kit/hud/fonts";
import { countText, signedUsd } from "../../kit/hud/hudFormatters";
import { boxAround, overlapsAny, type ScreenBox } from "../../kit/hud/screenBox";
import { markPaper } from "../../kit/session/settledMoney";
import type { ScreenPoint } from "../../kit/stage/Stage";
import type { Overlay } from "./overlay";

// A sign belongs to its spot on the course: where something else is written already, it is left out.

export interface Sign {
  text: string;
  color: string;
}

const EDGE_GAP = 4;

export function drawLaneLabel(overlay: Overlay, at: ScreenPoint, text: string): void {
  const { context, uiScale: u } = overlay;
  context.font = fontSpec(500, 9.5 * u, FONT_MONO);
  const width = context.measureText(text).width + 6 * u;
  // The position must be read from `at` again after this call, since `claim` may have moved it.
  if (!claim(overlay, at, boxAround(at.x, at.y, width, 14 * u), 0)) return;
  context.fillStyle = "rgba(2,6,18,0.7)";
  context.fillRect(at.x - width / 2, at.y - 7 * u, width, 14 * u);
  context.fillStyle = "rgba(254,243,199,0.92)";
  context.fillText(text, at.x, at.y + 0.5);
}

/** `glow` runs from 0 to 1. */
export function drawSignBadge(overlay: Overlay, at: ScreenPoint, { text, color }: Sign, glow: number): void {
  const { context, uiScale: u } = overlay;
  context.font = fontSpec(600, 10 * u, FONT_MONO);
  // The text is measured without letter spacing, so 2 units a character are added, and 12 of
  // padding. Six characters measured at 36 give 36 + 24 = 60 at scale 1.
  const box = boxAround(at.x, at.y, context.measureText(text).width + (2 * text.length + 12) * u, 17 * u);
  if (!claim(overlay, at, box, 2 * u)) return;
  drawPanel(overlay, box, {
    radius: 4,
    fill: "rgba(6,8,14,0.8)",
    rim: color,
    rimOpacity: 0.35 + 0.65 * glow,
  });
  drawSpacedText(context, at, { text, color }, { spacing: 2 * u, blur: 12 * u * glow });
}

export function drawTallyPlaque(
  overlay: Overlay,
  at: ScreenPoint,
  title: Sign,
  count: number,
  usd: number,
  isPaper: boolean,
): void {
  const { context, uiScale: u } = overlay;
  const tally = markPaper(`${countText(count)} · ${signedUsd(usd, true)}`, isPaper);
  const tallyFont = fontSpec(600, 11.5 * u, FONT_MONO);
  context.font = tallyFont;
  // The current font is the tally's, so the title is estimated at 13 units a character instead of
  // measured. Ten characters ask for 130, plus 28 of padding.
  const width = Math.max(context.measureText(tally).width, title.text.length * 13 * u) + 28 * u;
  const box = boxAround(at.x, at.y + 9 * u, width, 46 * u);
  if (!claim(overlay, at, box, 0)) return;
  drawPanel(overlay, box, { radius: 8, fill: "rgba(4,8,20,0.8)", rim: title.color, rimOpacity: 0.45 });
  context.fillStyle = "rgba(226,232,240,0.9)";
  context.fillText(tally, at.x, at.y + 17 * u);
  context.font = fontSpec(700, 14 * u, FONT_MONO);
  drawSpacedText(context, at, title, { spacing: 4 * u, blur: 2 * u });
}

/**
 * Occupies the box and a margin round it, if the box is free and its point in the picture. Where an edge would cut
 * the box, both are moved inward.
 */
function claim(overlay: Overlay, at: ScreenPoint, box: ScreenBox, margin: number): boolean {
  const { width, height, uiScale: u, occupied } = overlay;
  // Tested before any shift, so that a sign whose spot has left the picture vanishes instead of
  // sticking to the edge.
  if (!at.ok || at.x < 0 || at.y < 0 || at.x > width || at.y > height) return false;
  // Zero while the box fits. At scale 1 and width 1280, a box ending at 1305 gets 1276 - 1305 =
  // -29.
  const dx = clamp(0, EDGE_GAP * u - box.x0, width - EDGE_GAP * u - box.x1);
  const dy = clamp(0, EDGE_GAP * u - box.y0, height - EDGE_GAP * u - box.y1);
  at.x += dx;
  at.y += dy;
  box.x0 += dx;
  box.x1 += dx;
  box.y0 += dy;
  box.y1 += dy;
  // A refusal here leaves the point and the box shifted.
  if (overlapsAny(box, occupied)) return false;
  occupied.push({ x0: box.x0 - margin, y0: box.y0 - margin, x1: box.x1 + margin, y1: box.y1 + margin });
  return true;
}

function drawPanel(
  { context, uiScale: u }: Overlay,
  { x0, y0, x1, y1 }: ScreenBox,
  look: { radius: number; fill: string; rim: string; rimOpacity: number },
): void {
  context.fillStyle = look.fill;
  drawBox(context, x0, y0, x1 - x0, y1 - y0, look.radius * u);
  context.globalAlpha = look.rimOpacity;
  context.strokeStyle = look.rim;
  context.lineWidth = u;
  // Strokes the path that `drawBox` has left in the context.
  context.stroke();
  context.globalAlpha = 1;
}

function drawSpacedText(
  context: CanvasRenderingContext2D,
  { x, y }: ScreenPoint,
  { text, color }: Sign,
  { spacing, blur }: { spacing: number; blur: number },
): void {
  // Spacing and shadow must not leak into the next sign's measuring and painting.
  context.save();
  context.letterSpacing = `${spacing}px`;
  context.fillStyle = color;
  context.shadowColor = color;
  context.shadowBlur = blur;
  // The spacing also follows the last letter, which would push centred text to the left.
  context.fillText(text, x + spacing / 2, y);
  context.restore();
}
