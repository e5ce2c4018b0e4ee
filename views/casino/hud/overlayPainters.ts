/*
 * Paints the small overlays of the HUD onto a 2D canvas, anew at each call, and keeps nothing
 * between calls. Offsets, paddings and font sizes are multiplied by the unit `u`, so everything
 * scales with the canvas. Most boxes are sized from measured text, so a text must be measured in
 * the font it is drawn in. The exported painters save and restore the context, while the private
 * helpers leave their colors, line widths and alpha in it and count on their caller's restore.
 */
import { clamp } from "#model/values/clamp";
import { strokePath } from "#ui/kit/canvas/shapes";
import { drawText, textWidth } from "#ui/kit/canvas/text";
import { drawBox } from "../../kit/hud/drawBox";
import type { ScreenBox } from "../../kit/hud/screenBox";
import { formatChips } from "./chipTexts";
import { HUD_COLORS } from "./hudColors";
import type { HudLayout } from "./hudLayout";
import { hudFont, monoFont } from "./hudText";

type Context = CanvasRenderingContext2D;

export interface FloatLabel {
  /**
   * With `y`, the anchor in pixels: the middle of a big label's text before it rises, or the
   * middle of a tag's lower edge.
   */
  x: number;
  y: number;
  text: string;
  /**
   * Stands below the text of a big label but above the text of a tag.
   */
  sub?: string;
  color: string;
  /** A result that pops up, or a value that lies on the table. */
  kind: "big" | "tag";
  /** Seconds, like `life`; only a big label ages. */
  age?: number;
  /**
   * A big label without it lasts 3.6 seconds, the fade included.
   */
  life?: number;
}

/** How long the toast of a track shows. */
export const NOW_PLAYING_S = 8;

export function drawChipCounter(context: Context, { W, u }: HudLayout, chips: number, open: number): void {
  const text = `${formatChips(chips)} chips`;
  const font = hudFont(16 * u, 800);
  context.save();
  // The text starts 28 units from the left edge, behind the drawn chip, which leaves 12 units on
  // its right.
  const width = textWidth(context, text, font) + 40 * u;
  // The right edge is fixed, so a longer number pushes the pill to the left.
  const left = W - 16 * u - width;
  const middle = 89 * u;
  drawPill(context, left, 74 * u, width, 30 * u, u, "rgba(251, 191, 36, 0.6)");
  context.fillStyle = HUD_COLORS.amber;
  drawBox(context, left + 9 * u, middle - 7 * u, 14 * u, 14 * u, 7 * u);
  context.strokeStyle = "#92400e";
  drawBox(context, left + 12 * u, middle - 4 * u, 8 * u, 8 * u, 4 * u, true);
  drawText(context, text, left + 28 * u, middle + u, { font, color: HUD_COLORS.gold });
  if (open > 0) {
    const tickets = `${open} open ticket${open === 1 ? "" : "s"}`;
    const note = { font: monoFont(10.5 * u, 500), color: HUD_COLORS.cream, align: "right" } as const;
    // Eight units of padding on each side: the box ends at `W - 16 * u` and the text at `W - 24 *
    // u`.
    const noteWidth = textWidth(context, tickets, note.font) + 16 * u;
    context.fillStyle = HUD_COLORS.pane;
    drawBox(context, W - 16 * u - noteWidth, 108 * u, noteWidth, 18 * u, 9 * u);
    drawText(context, tickets, W - 24 * u, 117.5 * u, note);
  }
  context.restore();
}

/** The corner that `drawChipCounter` fills with a seven-digit stack and a hundred tickets. */
export function chipCounterBox({ W, u }: HudLayout): ScreenBox {
  // The lower edge is that of the ticket note, 108 + 18 = 126 units. The figures repeat those of
  // the painter and are not measured, so change both together.
  return { x0: W - 180 * u, y0: 74 * u, x1: W, y1: 126 * u };
}

/** Where `drawNowPlaying` comes to rest. */
export function nowPlayingBox(context: Context, { W, H, u }: HudLayout, text: string): ScreenBox {
  // The text begins 30 units in, after the note sign, and 14 units follow it.
  const width = textWidth(context, text, monoFont(11 * u, 500)) + 44 * u;
  // On a tall output the session's figures stand in the middle. In a small window, a room's sign hangs close below.
  const y0 = (H > W ? 176 : 5) * u;
  return { x0: (W - width) / 2, y0, x1: (W + width) / 2, y1: y0 + 26 * u };
}

/** `ageS` is the time since the track started. */
export function drawNowPlaying(context: Context, layout: HudLayout, text: string, ageS: number): void {
  // Runs from 0 to 1 in the first 0.4 seconds and drives both the fade and the slide: at 0.2
  // seconds it is 0.5, so the toast hangs 4 units above its resting place.
  const entered = Math.min(1, ageS / 0.4);
  // The smaller of fade-in and fade-out wins. At 7.6 seconds the second term is 0.4 / 0.8 = 0.5;
  // from 8 seconds on it is zero or less, and nothing is drawn.
  const opacity = Math.min(entered, (NOW_PLAYING_S - ageS) / 0.8);
  if (opacity <= 0) return;
  const { u } = layout;
  const { x0, x1, y0 } = nowPlayingBox(context, layout, text);
  const top = y0 - (1 - entered) * 8 * u;
  context.save();
  context.globalAlpha = opacity;
  drawPill(context, x0, top, x1 - x0, 26 * u, u);
  drawText(context, "♪", x0 + 13 * u, top + 13.5 * u, { font: hudFont(14 * u), color: HUD_COLORS.amber });
  drawText(context, text, x0 + 30 * u, top + 13.5 * u, {
    font: monoFont(11 * u, 500),
    color: HUD_COLORS.cream,
  });
  context.restore();
}

/**
 * Later labels cover earlier ones. Each has its own save and restore, as the alpha set for one
 * would otherwise dim the next.
 */
export function drawFloatLabels(context: Context, labels: readonly FloatLabel[], u: number): void {
  for (const label of labels) {
    context.save();
    if (label.kind === "big") drawResult(context, label, u);
    else drawTag(context, label, u);
    context.restore();
  }
}

/** `x` and `y` are the cursor's. */
export function drawTooltip(context: Context, { W, u }: HudLayout, x: number, y: number, text: string): void {
  context.save();
  const font = hudFont(12.5 * u);
  const width = textWidth(context, text, font) + 20 * u;
  // Goes to the left of the cursor where the right side lacks room. With `W` 1000, `u` 1 and a
  // width of 100, a cursor at 900 would need 1016 pixels, more than 992, so the box starts at 788.
  const left = x + 16 * u + width > W - 8 * u ? x - 12 * u - width : x + 16 * u;
  context.fillStyle = "rgba(14, 10, 26, 0.94)";
  context.strokeStyle = HUD_COLORS.rim;
  context.lineWidth = u;
  drawBox(context, left, y + 14 * u, width, 26 * u, 7 * u, true);
  drawText(context, text, left + 10 * u, y + 27.5 * u, { font, color: HUD_COLORS.white });
  context.restore();
}

export function drawHintBar(context: Context, { W, H, u }: HudLayout, text: string): void {
  context.save();
  const fullWidth = textWidth(context, text, monoFont(11.5 * u));
  // Shrinks a text that is too wide instead of cutting it. With `W` 500, `u` 1 and a text of 600,
  // `fit` is 456 / 600 = 0.76 and the pill is 484 wide, which leaves 8 pixels on either side.
  const fit = Math.min(1, (W - 44 * u) / fullWidth);
  const width = fit * fullWidth + 28 * u;
  drawPill(context, (W - width) / 2, H - 36 * u, width, 24 * u, u);
  drawText(context, text, W / 2, H - 23.5 * u, {
    font: monoFont(11.5 * u * fit),
    color: HUD_COLORS.cream,
    align: "center",
  });
  context.restore();
}

export function drawCrosshair(
  context: Context,
  { W, H, u }: HudLayout,
  spread: number,
  isReloading: boolean,
): void {
  // The gap around the centre grows from 5 units at a spread of 0 to 17 at a spread of 1; the arms
  // stay 8 units long.
  const inner = (5 + 12 * spread) * u;
  const outer = inner + 8 * u;
  context.save();
  context.translate(Math.round(W / 2), Math.round(H / 2));
  context.globalAlpha = isReloading ? 0.35 : 0.9;
  context.beginPath();
  for (const side of [1, -1]) {
    context.moveTo(side * inner, 0);
    context.lineTo(side * outer, 0);
    context.moveTo(0, side * inner);
    context.lineTo(0, side * outer);
  }
  // Both calls stroke the same path. The wide black line must come first, so that a unit of it
  // shows on either side of the white one.
  strokePath(context, "#000000", 4 * u);
  strokePath(context, HUD_COLORS.white, 2 * u);
  context.restore();
}

function drawResult(context: Context, label: FloatLabel, u: number): void {
  const { x, text, sub, color, age = 0, life = 3.6 } = label;
  // Fades in over 0.2 seconds and out over the last 0.8. With a life of 3.6, an age of 3.2 gives
  // 0.5. Without an age the opacity stays 0, so a big label needs one to be seen at all.
  const opacity = Math.min(1, age / 0.2) * clamp((life - age) / 0.8, 0, 1);
  if (opacity <= 0) return;
  // Rises by 22 units within 0.6 seconds and then stays there.
  const y = label.y - 22 * u * Math.min(1, age / 0.6);
  context.globalAlpha = opacity;
  context.textAlign = "center";
  context.textBaseline = "middle";
  context.lineJoin = "round";
  context.strokeStyle = "rgba(0, 0, 0, 0.75)";
  context.font = hudFont(30 * u, 800);
  writeOutlined(context, text, x, y, color, 6 * u);
  context.font = hudFont(15 * u, 700);
  if (sub) writeOutlined(context, sub, x, y + 26 * u, HUD_COLORS.white, 4 * u);
}

function writeOutlined(
  context: Context,
  text: string,
  x: number,
  y: number,
  color: string,
  outline: number,
): void {
  // The stroke is centred on the glyph's edge, and the fill then covers its inner half, so about
  // half of `outline` remains visible.
  context.lineWidth = outline;
  context.strokeText(text, x, y);
  context.fillStyle = color;
  context.fillText(text, x, y);
}

function drawTag(context: Context, { x, y, text, sub, color }: FloatLabel, u: number): void {
  const textLook = { font: hudFont(17 * u, 800), color, align: "center" } as const;
  const subLook = { font: monoFont(9 * u), color: "rgba(255, 255, 255, 0.72)", align: "center" } as const;
  const subWidth = sub ? textWidth(context, sub, subLook.font) : 0;
  // The wider of the two lines decides, plus 9 units on each side.
  const width = Math.max(textWidth(context, text, textLook.font), subWidth) + 18 * u;
  const height = (sub ? 38 : 26) * u;
  context.fillStyle = HUD_COLORS.pane;
  drawBox(context, x - width / 2, y - height, width, height, 8 * u);
  if (sub) drawText(context, sub, x, y - height + 10 * u, subLook);
  // Measured from the lower edge, so the text stays in place whether or not there is a second
  // line.
  drawText(context, text, x, y - 13 * u, textLook);
  // Strokes the box, whose path is still the current one; another `drawBox` in between would
  // replace it.
  context.globalAlpha = 0.8;
  strokePath(context, color, 1.4 * u);
}

function drawPill(
  context: Context,
  x: number,
  y: number,
  w: number,
  h: number,
  u: number,
  rim: string = HUD_COLORS.rim,
): void {
  context.fillStyle = HUD_COLORS.pane;
  context.strokeStyle = rim;
  context.lineWidth = 1.2 * u;
  drawBox(context, x, y, w, h, h / 2, true);
}
