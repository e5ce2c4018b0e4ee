/*
 * Draws the whole HUD from one state, layer by layer: P&L, marks, chips, brand, badge, feed and
 * banner, over a shade at the top unless the view has drawn it. Nothing is kept between frames.
 * Positions are worked out from the scale `u` and the picture's size, and the P&L's size also
 * decides where the chips stand. `sessionHudBoxes` measures the same chips, brand line, feed and
 * banner without painting, so a change of layout has to be made there too.
 */
import { makerDomain } from "#model/product/productLinks";
import { drawBox } from "./drawBox";
import { drawHudBanner, hudBannerBox } from "./drawHudBanner";
import { drawHudFeed, hudFeedBoxes } from "./drawHudFeed";
import { drawTopShade } from "./drawTopShade";
import { FONT_DISPLAY, FONT_MONO, FONT_PIXEL, fontSpec } from "./fonts";
import { countText, percentText, signedPercentText, signedUsd } from "./hudFormatters";
import type { ScreenBox } from "./screenBox";
import { HUD_MARGIN, hudColors, type SessionHudState } from "./sessionHudState";
import { BUBBLE_TONES, TONE_COLORS, type Tone } from "./tones";

type Context = CanvasRenderingContext2D;

const CHIP_GAP = 8;
const DEFAULT_BRAND_SUB = `AGENT HUB · ${makerDomain}`;
const DEFAULT_BRAND_COLORS = ["#A78BFA", "#C084FC", "#F472B6"] as const;

const chipLabelFont = (u: number) => fontSpec(600, 10.5 * u, FONT_MONO);
const chipValueFont = (u: number) => fontSpec(700, 17 * u, FONT_DISPLAY);
const brandSubFont = (u: number) => fontSpec(600, 11 * u, FONT_MONO);

/** In the order in which they lie on one another. */
const layers = [drawPnl, drawMarks, drawChips, drawBrand, drawBadge, drawHudFeed, drawHudBanner];

export function drawSessionHud(context: Context, state: SessionHudState): void {
  if (!state.isShaded) drawTopShade(context, state);
  for (const drawLayer of layers) {
    // Each layer starts from the same alignment and may leave fonts, shadows, opacity or
    // transforms behind; without the restore the banner's scaling would reach the caller's next
    // drawing.
    context.save();
    context.textAlign = "left";
    context.textBaseline = "alphabetic";
    drawLayer(context, state);
    context.restore();
  }
}

/** Where the HUD has lettering now, for a view that keeps its own labels clear of it. Not for the portrait layout. */
export function sessionHudBoxes(context: Context, state: SessionHudState): ScreenBox[] {
  const { W, u, banner } = state;
  // Every chip adds a gap, the last one too, which leaves 8 units clear to the right of the row.
  const chipsWidth = listChips(state).reduce(
    (sum, { label, value }) => sum + measureChip(context, label, value, u) + CHIP_GAP * u,
    0,
  );
  // `measureChip` has left its own font in the context, so this has to be set before the brand is
  // measured.
  context.font = brandSubFont(u);
  const brandWidth = Math.max(context.measureText(state.brandSub ?? DEFAULT_BRAND_SUB).width, 190 * u);
  // The first box holds both the P&L and the chips. At full pulse the chips end at 42 + 42.4 + 44
  // = 128.4 units, inside its 132.
  const boxes = [
    { x0: 0, y0: 0, x1: HUD_MARGIN * u + chipsWidth, y1: (HUD_MARGIN + 114) * u },
    { x0: W - HUD_MARGIN * u - brandWidth, y0: 0, x1: W, y1: (HUD_MARGIN + 40) * u },
    ...hudFeedBoxes(context, state),
  ];
  if (banner) boxes.push(hudBannerBox(context, banner, state));
  return boxes;
}

function drawPnl(context: Context, state: SessionHudState): void {
  const { W, u, portrait, pnl, pnlPulse, roi } = state;
  const x = portrait ? W / 2 : HUD_MARGIN * u;
  const labelBaseline = (HUD_MARGIN + 12) * u;
  const baseline = labelBaseline + 0.95 * pnlSize(state);
  // A P&L of exactly 0 is shown as a win; only a missing one is grey.
  const color = pnl === null ? hudColors.missing : pnl >= 0 ? hudColors.win : hudColors.loss;
  const figure = signedUsd(pnl, true);

  context.textAlign = portrait ? "center" : "left";
  context.font = fontSpec(600, 11.5 * u, FONT_MONO);
  context.fillStyle = hudColors.label;
  context.fillText("SESSION P&L", x, labelBaseline);

  context.font = fontSpec(700, pnlSize(state), FONT_DISPLAY);
  context.fillStyle = color;
  context.shadowColor = color;
  // The glow grows from 14 units at rest to 40 at full pulse.
  context.shadowBlur = (14 + 26 * pnlPulse) * u;
  context.fillText(figure, x, baseline);
  // The return below is printed in the same colour but without the glow.
  context.shadowBlur = 0;

  if (roi === null) return;
  // Must be measured before the font changes, or the return would run into the figure or stand too
  // far off.
  const roiX = portrait ? x : x + context.measureText(figure).width + 10 * u;
  context.font = fontSpec(600, 15 * u, FONT_MONO);
  context.fillText(signedPercentText(roi), roiX, baseline + (portrait ? 22 * u : 0));
}

/**
 * `drawChips` places its row by this size as well, so the chips shift slightly with the pulse: in
 * landscape it goes from 40 to 42.4 units.
 */
function pnlSize({ u, portrait, pnlPulse }: SessionHudState): number {
  return (portrait ? 54 : 40) * u * (1 + 0.06 * pnlPulse);
}

/** Beside the P&L's label, so that no picture of the figure can be taken without them. */
function drawMarks(context: Context, { W, u, portrait, isPractice, engineStatus }: SessionHudState): void {
  // The same font as the label has in `drawPnl`; if the two differ, the marks no longer start 8
  // units after it.
  context.font = fontSpec(600, 11.5 * u, FONT_MONO);
  const labelWidth = context.measureText("SESSION P&L").width;
  let left = (portrait ? W / 2 + labelWidth / 2 : HUD_MARGIN * u + labelWidth) + 8 * u;
  const drawMark = (text: string, tone: Tone) => {
    const width = context.measureText(text).width + 14 * u;
    context.fillStyle = TONE_COLORS[tone].fg;
    context.strokeStyle = TONE_COLORS[tone].edge;
    context.lineWidth = u;
    drawBox(context, left, (HUD_MARGIN - 1) * u, width, 17 * u, 8.5 * u, true);
    context.fillStyle = BUBBLE_TONES[tone].text;
    context.fillText(text, left + 7 * u, (HUD_MARGIN + 11.5) * u);
    // Moves on for the next mark, so "practice" and the engine's status can stand side by side.
    left += width + 6 * u;
  };
  if (isPractice) drawMark("practice", "gold");
  if (engineStatus !== "running") drawMark(`engine ${engineStatus}`, "loss");
}

function drawChips(context: Context, state: SessionHudState): void {
  const { W, u, portrait } = state;
  const chips = listChips(state);
  // The row starts at 82 units in landscape and 118 in portrait, without a pulse. The portrait
  // offset is 22 larger, as much as the return's line takes beneath the figure there.
  const top = (HUD_MARGIN + 12 + (portrait ? 34 : 12)) * u + pnlSize(state);
  let x = HUD_MARGIN * u;
  if (portrait) {
    const widths = chips.reduce((sum, { label, value }) => sum + measureChip(context, label, value, u), 0);
    // Centres the row, with one gap fewer than chips: widths of 440 in all and two gaps of 8 make
    // 456, so a picture 760 wide starts at 152 when `u` is 1.
    x = (W - widths - (chips.length - 1) * CHIP_GAP * u) / 2;
  }
  for (const { label, value, color } of chips) {
    x += drawStatChip(context, x, top, label, value, color, u) + CHIP_GAP * u;
  }
}

/**
 * The one list behind both the painted row and its measured box, in order from left to right.
 */
function listChips({ winRate, settledToday, signals }: SessionHudState) {
  return [
    { label: "WIN RATE", value: percentText(winRate), color: "#86EFAC" },
    { label: "SETTLED TODAY", value: countText(settledToday), color: "#FDE68A" },
    { label: "SIGNALS SCANNED", value: countText(signals), color: "#7DD3FC" },
  ];
}

/** Returns the chip's width. */
function drawStatChip(
  context: Context,
  x: number,
  y: number,
  label: string,
  value: string,
  color: string,
  u: number,
): number {
  const width = measureChip(context, label, value, u);
  context.fillStyle = hudColors.pane;
  context.strokeStyle = hudColors.rim;
  context.lineWidth = u;
  drawBox(context, x, y, width, 44 * u, 9 * u, true);
  context.textAlign = "left";
  context.textBaseline = "alphabetic";
  context.font = chipValueFont(u);
  context.fillStyle = color;
  context.fillText(value, x + 11 * u, y + 36 * u);
  context.font = chipLabelFont(u);
  context.fillStyle = hudColors.label;
  context.fillText(label, x + 11 * u, y + 16 * u);
  return width;
}

/**
 * Fits the wider of the two lines plus 11 units on either side. It changes the context's font and
 * leaves the value's font set, so callers must choose their own font afterwards.
 */
function measureChip(context: Context, label: string, value: string, u: number): number {
  context.font = chipLabelFont(u);
  const labelWidth = context.measureText(label).width;
  context.font = chipValueFont(u);
  return Math.max(labelWidth, context.measureText(value).width) + 22 * u;
}

function drawBrand(context: Context, state: SessionHudState): void {
  const { W, H, u, portrait, showBrand, brandColors = DEFAULT_BRAND_COLORS } = state;
  if (!showBrand) return;
  const x = portrait ? W / 2 : W - HUD_MARGIN * u;
  const y = portrait ? H - 70 * u : (HUD_MARGIN + 14) * u;
  // Has to come before the lettering, which it would otherwise darken.
  if (portrait) drawBottomShade(context, state);
  const gradient = context.createLinearGradient(x - 220 * u, 0, x, 0);
  // Three colours land at 0, 0.5 and 1. A fourth would land at 1.5, which `addColorStop` rejects
  // with an exception.
  for (const [index, color] of brandColors.entries()) gradient.addColorStop(index / 2, color);

  context.textAlign = portrait ? "center" : "right";
  context.font = fontSpec(400, 13 * u, FONT_PIXEL);
  context.fillStyle = gradient;
  context.fillText("TAVREK WENDREL", x, y);
  context.font = brandSubFont(u);
  context.fillStyle = hudColors.label;
  context.fillText(state.brandSub ?? DEFAULT_BRAND_SUB, x, y + 20 * u);
}

/** Under the brand of an upright picture, which a close shot puts over the scene. */
function drawBottomShade(context: Context, { W, H, u }: SessionHudState): void {
  const top = H - 170 * u;
  // Reaches full strength 80 units above the lower edge and stays so beneath, behind both brand
  // lines at 70 and 50.
  const shade = context.createLinearGradient(0, top, 0, H - 80 * u);
  shade.addColorStop(0, "rgba(3, 4, 10, 0)");
  shade.addColorStop(1, "rgba(3, 4, 10, 0.82)");
  context.fillStyle = shade;
  context.fillRect(0, top, W, H - top);
}

function drawBadge(context: Context, { u, poly }: SessionHudState): void {
  if (!poly) return;
  context.font = fontSpec(700, 13 * u, FONT_DISPLAY);
  const width = context.measureText("POLYMARKET").width + 18 * u;
  context.fillStyle = hudColors.pane;
  // `poly` is the centre, so the plate reaches 11 units above and below it, and half its width to
  // either side.
  drawBox(context, poly.x - width / 2, poly.y - 11 * u, width, 22 * u, 11 * u);
  context.textAlign = "center";
  context.textBaseline = "middle";
  context.fillStyle = "#93C5FD";
  context.fillText("POLYMARKET", poly.x, poly.y);
}
