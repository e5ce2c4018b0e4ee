import { makerDomain } from "#model/product/productLinks";
import { clamp } from "#model/values/clamp";
import type { HubStats } from "../session/sessionFigures";
import { cutText } from "../shortMarketLabel";
import { drawBox } from "./drawBox";
import { FONT_DISPLAY, FONT_MONO, FONT_PIXEL, fontSpec } from "./fonts";
import { countText, percentText, signedPercentText, signedUsd } from "./hudFormatters";
import { boxAround, type ScreenBox } from "./screenBox";
import { TONE_COLORS, type Tone } from "./tones";

type Context = CanvasRenderingContext2D;

export interface FeedLine {
  text: string;
  tone: Tone;
  /** Seconds. */
  age: number;
}

export interface HudBanner {
  text: string;
  sub: string;
  /** Its age in seconds. */
  t: number;
}

export interface SessionHudState extends Omit<HubStats, "open"> {
  W: number;
  H: number;
  /** Every size is multiplied by it. */
  u: number;
  portrait: boolean;
  /** From 0 to 1: how much the P&L has just changed. */
  pnlPulse: number;
  showBrand: boolean;
  brandColors?: readonly [string, string, string];
  brandSub?: string;
  /** The centre of the exchange's badge. */
  poly: { x: number; y: number } | null;
  /** Oldest first. */
  feed: readonly FeedLine[];
  /** The feed's lines are narrowed so that they end before this x. */
  feedRight?: number;
  banner: HudBanner | null;
  /** As a share of the height, for a view that celebrates where the banner would stand. */
  bannerY?: number;
  isPractice: boolean;
  /** The view has called `drawTopShade` itself, so that its own labels lie over the shade. */
  isShaded?: boolean;
}

const MARGIN = 18;
const FEED_LINES = 4;
const FEED_LINE_S = 9;
const MAX_SQUEEZE = 1.2;
const CHIP_GAP = 8;
const PRACTICE_MARK = "practice";
const DEFAULT_BRAND_SUB = `AGENT HUB · ${makerDomain}`;
const DEFAULT_BRAND_COLORS = ["#A78BFA", "#C084FC", "#F472B6"] as const;
const colors = {
  win: "#4ADE80",
  loss: "#F87171",
  missing: "#94A3B8",
  gold: "#FBBF24",
  label: "rgba(226, 232, 240, 0.78)",
  pane: "rgba(6, 8, 18, 0.72)",
  rim: "rgba(255, 255, 255, 0.12)",
};

/** In the order in which they lie on one another. */
const layers = [drawPnl, drawPracticeMark, drawChips, drawBrand, drawBadge, drawFeed, drawBanner];

export function drawSessionHud(context: Context, state: SessionHudState): void {
  if (!state.isShaded) drawTopShade(context, state);
  for (const drawLayer of layers) {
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
  const chipsWidth = listChips(state).reduce(
    (sum, { label, value }) => sum + measureChip(context, label, value, u) + CHIP_GAP * u,
    0,
  );
  context.font = brandSubFont(u);
  const brandWidth = Math.max(context.measureText(state.brandSub ?? DEFAULT_BRAND_SUB).width, 190 * u);
  const boxes = [
    { x0: 0, y0: 0, x1: MARGIN * u + chipsWidth, y1: (MARGIN + 114) * u },
    { x0: W - MARGIN * u - brandWidth, y0: 0, x1: W, y1: (MARGIN + 40) * u },
    ...feedBoxes(context, state),
  ];
  if (banner) {
    context.font = bannerSubFont(u);
    boxes.push(boxAround(W / 2, bannerMiddle(state), bannerWidth(context, banner, u), 124 * u));
  }
  return boxes;
}

function feedBoxes(context: Context, state: SessionHudState): ScreenBox[] {
  const { H, u, feed } = state;
  const boxes: ScreenBox[] = [];
  context.font = feedFont(u);
  for (const [index, { text, age }] of feed.entries()) {
    const row = feed.length - index;
    if (row > FEED_LINES || age >= FEED_LINE_S) continue;
    const top = H - (MARGIN + row * 24) * u;
    boxes.push({ x0: 0, y0: top, x1: MARGIN * u + feedLineWidth(context, text, state), y1: top + 24 * u });
  }
  return boxes;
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
  context.fillStyle = colors.pane;
  context.strokeStyle = colors.rim;
  context.lineWidth = u;
  drawBox(context, x, y, width, 44 * u, 9 * u, true);
  context.textAlign = "left";
  context.textBaseline = "alphabetic";
  context.font = chipValueFont(u);
  context.fillStyle = color;
  context.fillText(value, x + 11 * u, y + 36 * u);
  context.font = chipLabelFont(u);
  context.fillStyle = colors.label;
  context.fillText(label, x + 11 * u, y + 16 * u);
  return width;
}

const chipLabelFont = (u: number) => fontSpec(600, 10.5 * u, FONT_MONO);
const chipValueFont = (u: number) => fontSpec(700, 17 * u, FONT_DISPLAY);
const brandSubFont = (u: number) => fontSpec(600, 11 * u, FONT_MONO);
const feedFont = (u: number) => fontSpec(600, 13 * u, FONT_DISPLAY, true);
const bannerSubFont = (u: number) => fontSpec(700, 34 * u, FONT_DISPLAY);

function listChips({ winRate, settledToday, signals }: SessionHudState) {
  return [
    { label: "WIN RATE", value: percentText(winRate), color: "#86EFAC" },
    { label: "SETTLED TODAY", value: countText(settledToday), color: "#FDE68A" },
    { label: "SIGNALS SCANNED", value: countText(signals), color: "#7DD3FC" },
  ];
}

function feedLineWidth(context: Context, text: string, state: SessionHudState): number {
  const { W, u, portrait, feedRight = W } = state;
  const room = Math.min((portrait ? 0.85 : 0.42) * W, feedRight - 1.5 * MARGIN * u);
  return Math.min(context.measureText(text).width + 22 * u, room);
}

function measureChip(context: Context, label: string, value: string, u: number): number {
  context.font = chipLabelFont(u);
  const labelWidth = context.measureText(label).width;
  context.font = chipValueFont(u);
  return Math.max(labelWidth, context.measureText(value).width) + 22 * u;
}

function pnlSize({ u, portrait, pnlPulse }: SessionHudState): number {
  return (portrait ? 54 : 40) * u * (1 + 0.06 * pnlPulse);
}

export function drawTopShade(context: Context, { W, H }: Pick<SessionHudState, "W" | "H">): void {
  const shade = context.createLinearGradient(0, 0, 0, 0.22 * H);
  shade.addColorStop(0, "rgba(3, 4, 10, 0.78)");
  shade.addColorStop(1, "rgba(3, 4, 10, 0)");
  context.save();
  context.fillStyle = shade;
  context.fillRect(0, 0, W, 0.22 * H);
  context.restore();
}

/** Under the brand of an upright picture, which a close shot puts over the scene. */
function drawBottomShade(context: Context, { W, H, u }: SessionHudState): void {
  const top = H - 170 * u;
  const shade = context.createLinearGradient(0, top, 0, H - 80 * u);
  shade.addColorStop(0, "rgba(3, 4, 10, 0)");
  shade.addColorStop(1, "rgba(3, 4, 10, 0.82)");
  context.fillStyle = shade;
  context.fillRect(0, top, W, H - top);
}

function drawPnl(context: Context, state: SessionHudState): void {
  const { W, u, portrait, pnl, pnlPulse, roi } = state;
  const x = portrait ? W / 2 : MARGIN * u;
  const labelBaseline = (MARGIN + 12) * u;
  const baseline = labelBaseline + 0.95 * pnlSize(state);
  const color = pnl === null ? colors.missing : pnl >= 0 ? colors.win : colors.loss;
  const figure = signedUsd(pnl, true);

  context.textAlign = portrait ? "center" : "left";
  context.font = fontSpec(600, 11.5 * u, FONT_MONO);
  context.fillStyle = colors.label;
  context.fillText("SESSION P&L", x, labelBaseline);

  context.font = fontSpec(700, pnlSize(state), FONT_DISPLAY);
  context.fillStyle = color;
  context.shadowColor = color;
  context.shadowBlur = (14 + 26 * pnlPulse) * u;
  context.fillText(figure, x, baseline);
  context.shadowBlur = 0;

  if (roi === null) return;
  const roiX = portrait ? x : x + context.measureText(figure).width + 10 * u;
  context.font = fontSpec(600, 15 * u, FONT_MONO);
  context.fillText(signedPercentText(roi), roiX, baseline + (portrait ? 22 * u : 0));
}

/** Beside the P&L's label, so that no picture of the figure can be taken without it. */
function drawPracticeMark(context: Context, { W, u, portrait, isPractice }: SessionHudState): void {
  if (!isPractice) return;
  context.font = fontSpec(600, 11.5 * u, FONT_MONO);
  const labelWidth = context.measureText("SESSION P&L").width;
  const left = (portrait ? W / 2 + labelWidth / 2 : MARGIN * u + labelWidth) + 8 * u;
  const width = context.measureText(PRACTICE_MARK).width + 14 * u;
  context.fillStyle = TONE_COLORS.gold.fg;
  context.strokeStyle = colors.gold;
  context.lineWidth = u;
  drawBox(context, left, (MARGIN - 1) * u, width, 17 * u, 8.5 * u, true);
  context.fillStyle = "#FDE68A";
  context.fillText(PRACTICE_MARK, left + 7 * u, (MARGIN + 11.5) * u);
}

function drawChips(context: Context, state: SessionHudState): void {
  const { W, u, portrait } = state;
  const chips = listChips(state);
  const top = (MARGIN + 12 + (portrait ? 34 : 12)) * u + pnlSize(state);
  let x = MARGIN * u;
  if (portrait) {
    const widths = chips.reduce((sum, { label, value }) => sum + measureChip(context, label, value, u), 0);
    x = (W - widths - (chips.length - 1) * CHIP_GAP * u) / 2;
  }
  for (const { label, value, color } of chips) {
    x += drawStatChip(context, x, top, label, value, color, u) + CHIP_GAP * u;
  }
}

function drawBrand(context: Context, state: SessionHudState): void {
  const { W, H, u, portrait, showBrand, brandColors = DEFAULT_BRAND_COLORS } = state;
  if (!showBrand) return;
  const x = portrait ? W / 2 : W - MARGIN * u;
  const y = portrait ? H - 70 * u : (MARGIN + 14) * u;
  if (portrait) drawBottomShade(context, state);
  const gradient = context.createLinearGradient(x - 220 * u, 0, x, 0);
  for (const [index, color] of brandColors.entries()) gradient.addColorStop(index / 2, color);

  context.textAlign = portrait ? "center" : "right";
  context.font = fontSpec(400, 13 * u, FONT_PIXEL);
  context.fillStyle = gradient;
  context.fillText("TAVREK WENDREL", x, y);
  context.font = brandSubFont(u);
  context.fillStyle = colors.label;
  context.fillText(state.brandSub ?? DEFAULT_BRAND_SUB, x, y + 20 * u);
}

function drawBadge(context: Context, { u, poly }: SessionHudState): void {
  if (!poly) return;
  context.font = fontSpec(700, 13 * u, FONT_DISPLAY);
  const width = context.measureText("POLYMARKET").width + 18 * u;
  context.fillStyle = colors.pane;
  drawBox(context, poly.x - width / 2, poly.y - 11 * u, width, 22 * u, 11 * u);
  context.textAlign = "center";
  context.textBaseline = "middle";
  context.fillStyle = "#93C5FD";
  context.fillText("POLYMARKET", poly.x, poly.y);
}

function drawFeed(context: Context, state: SessionHudState): void {
  const { H, u, portrait, feed } = state;
  const lines = feed.slice(-FEED_LINES);
  const left = (portrait ? 1.5 : 1) * MARGIN * u;
  const firstTop = H - ((portrait ? 120 : MARGIN) + lines.length * 24) * u;
  context.font = feedFont(u);
  context.textBaseline = "middle";
  for (const [index, { text, tone, age }] of lines.entries()) {
    const rank = 0.55 + (0.45 * (index + 1)) / lines.length;
    const opacity = Math.min(1, age / 0.25) * clamp((FEED_LINE_S - age) / 1.5, 0, 1) * rank;
    if (opacity <= 0) continue;
    const top = firstTop + index * 24 * u;
    const width = feedLineWidth(context, text, state);
    context.globalAlpha = opacity;
    context.fillStyle = colors.pane;
    drawBox(context, left, top, width, 19 * u, 6 * u);
    context.fillStyle = TONE_COLORS[tone].edge;
    context.fillRect(left + 3 * u, top + 3 * u, 3 * u, 13 * u);
    context.fillStyle = "#F8FAFC";
    context.fillText(cutToFit(context, text, width - 16 * u), left + 11 * u, top + 10 * u, width - 16 * u);
  }
}

/** Leaves as much of a text as can still be read when it is squeezed into the width. */
function cutToFit(context: Context, text: string, width: number): string {
  const share = (MAX_SQUEEZE * width) / context.measureText(text).width;
  return share >= 1 ? text : cutText(text, Math.floor(share * text.length));
}

/** The second line's font must be set. */
function bannerWidth(context: Context, { text, sub }: HudBanner, u: number): number {
  return Math.max(context.measureText(sub).width, text.length * 52 * u);
}

/** A soft dark oval, so that the banner can be read over whatever a scene has there. */
function drawBannerPlate(context: Context, textWidth: number, u: number): void {
  const plate = context.createRadialGradient(0, 0, 0.55, 0, 0, 1);
  plate.addColorStop(0, "rgba(3, 4, 10, 0.84)");
  plate.addColorStop(0.6, "rgba(3, 4, 10, 0.24)");
  plate.addColorStop(1, "rgba(3, 4, 10, 0)");
  context.save();
  context.translate(0, 12 * u);
  context.scale(0.75 * textWidth + 60 * u, 115 * u);
  context.fillStyle = plate;
  context.fillRect(-1, -1, 2, 2);
  context.restore();
}

function bannerMiddle({ H, portrait, bannerY = portrait ? 0.3 : 0.42 }: SessionHudState): number {
  return bannerY * H;
}

function drawBanner(context: Context, state: SessionHudState): void {
  const { W, u, portrait, banner } = state;
  if (!banner) return;
  const opacity = Math.min(1, banner.t / 0.2) * Math.min(1, (3.2 - banner.t) / 0.5);
  if (opacity <= 0) return;
  const scale = 1 + 1.2 * Math.max(0, 0.35 - banner.t);
  context.globalAlpha = opacity;
  context.translate(W / 2, bannerMiddle(state));
  context.scale(scale, scale);
  context.font = bannerSubFont(u);
  drawBannerPlate(context, Math.min(bannerWidth(context, banner, u), 0.92 * W), u);

  context.textAlign = "center";
  context.lineJoin = "round";
  context.lineWidth = 7 * u;
  context.strokeStyle = colors.pane;
  context.fillStyle = colors.win;
  context.strokeText(banner.sub, 0, 52 * u, 0.92 * W);
  context.fillText(banner.sub, 0, 52 * u, 0.92 * W);

  context.font = fontSpec(400, (portrait ? 46 : 52) * u, FONT_PIXEL);
  context.strokeText(banner.text, 0, 0);
  context.fillStyle = colors.gold;
  context.shadowColor = colors.gold;
  context.shadowBlur = 28 * u;
  context.fillText(banner.text, 0, 0);
}
