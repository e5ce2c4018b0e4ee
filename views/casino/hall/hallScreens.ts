/*
 * Paints the hall's screens onto plain 2D contexts: a column of roulette numbers, a chart of a
 * series with its label, and a list of bet lines. The painters hold no state of their own and
 * redraw their whole canvas from the arguments, so a caller just calls again when the data
 * changes. Fill colour and opacity go through two small helpers that set both together, because
 * the context keeps whatever was set last.
 */
import { type Point, strokeLine } from "#ui/kit/canvas/shapes";
import { centreText } from "#ui/kit/canvas/text";
import { FONT_DISPLAY, FONT_MONO, fontSpec } from "../../kit/hud/fonts";
import { rouletteColor } from "../games/roulette/wheel";

type Context = CanvasRenderingContext2D;

export interface BacktestChart {
  series: readonly number[];
  /** The share of the series that is drawn. */
  progress: number;
  /** Whether it passed; null without a verdict. */
  verdict: boolean | null;
  isReplaying: boolean;
  label: string;
  sub: string;
}

export interface BetLine {
  text: string;
  color: string;
}

const FAINT_WHITE = "rgba(255, 255, 255, 0.4)";
const TEAL = "#5EEAD4";
const MARQUEE_BLUE = "#38BDF8";
const MARQUEE_NUMBERS = 9;
/** `x` is a share of the width. */
const MARQUEE_COLUMNS = {
  red: { color: "#EF4444", x: 0.35 },
  green: { color: "#22C55E", x: 0.5 },
  black: { color: "#E5E7EB", x: 0.65 },
};
const BET_LINES_SHOWN = 5;

/** `numbers` come oldest first. */
export function drawMarquee(
  context: Context,
  width: number,
  height: number,
  numbers: readonly number[],
  flash: number,
): void {
  fillRect(context, "#05060a", 1, [0, 0, width, height]);
  centreText(context);
  setPen(context, MARQUEE_BLUE, fontSpec(700, 18, FONT_DISPLAY));
  context.fillText("LAST", width / 2, 18);
  if (numbers.length === 0) {
    setPen(context, FAINT_WHITE, fontSpec(400, 14, FONT_MONO));
    context.fillText("no spins", width / 2, height / 2);
  }
  // The slice is a copy, so reversing it leaves the caller's array alone. Age 0 is the newest
  // number.
  for (const [age, number] of numbers.slice(-MARQUEE_NUMBERS).reverse().entries()) {
    const { color, x } = MARQUEE_COLUMNS[rouletteColor(number)];
    // The newest number is larger and opaque. The older ones fade by 0.06 a step, from 0.79 at age
    // 1 to 0.37 at age 8, whose text sits at y 50 + 38 × 8 = 354.
    const [px, opacity] = age === 0 ? [34, 1] : [26, 0.85 - 0.06 * age];
    setPen(context, color, fontSpec(800, px, FONT_DISPLAY), opacity);
    context.fillText(String(number), x * width, 50 + 38 * age);
  }
  // Painted last so that the flash tints the numbers too; at its full strength of 1 it covers them
  // with a quarter opacity.
  if (flash > 0) fillRect(context, MARQUEE_BLUE, 0.25 * flash, [0, 0, width, height]);
}

/** On a clear ground, as the hologram adds its light to the room. */
export function drawDisplay(context: Context, width: number, height: number, chart: BacktestChart): void {
  // The frame is 5 wide and centred on this rectangle, so an inset of 4 keeps its outer edge 1.5
  // inside the canvas.
  const inset = [4, 4, width - 8, height - 8] as const;
  const textWidth = width - 32;
  // A curve needs two points, since its x positions divide by the length less one. A shorter
  // series, empty ones included, shows `sub` instead.
  const hasCurve = chart.series.length >= 2;
  // The ground is translucent, so without clearing it would grow denser with each redraw.
  context.clearRect(0, 0, width, height);
  fillRect(context, TEAL, 0.1, inset);
  Object.assign(context, { strokeStyle: "#F2C66D", globalAlpha: 0.85, lineWidth: 5 });
  context.strokeRect(...inset);

  if (hasCurve) {
    drawCurve(context, width, height, chart);
  } else {
    setPen(context, TEAL, fontSpec(600, 20, FONT_MONO));
    context.fillText(chart.sub, 16, height / 2 + 20, textWidth);
  }
  setPen(context, hasCurve ? "#99F6E4" : TEAL, fontSpec(700, 30, FONT_DISPLAY));
  context.fillText(chart.label, 16, 38, textWidth);
}

/**
 * Expects at least two points, which drawDisplay checks, and a progress from 0 to 1. Scale and x
 * positions come from the whole series and not from the drawn share, so a replay grows to the
 * right without the earlier part shifting.
 */
function drawCurve(context: Context, width: number, height: number, chart: BacktestChart): void {
  const { series, progress, verdict } = chart;
  for (const share of [0.25, 0.5, 0.75])
    fillRect(context, TEAL, 0.18, [4, share * height - 2.5, width - 8, 5]);

  const lowest = series.reduce((low, value) => Math.min(low, value));
  // The floor of 1e-6 keeps a flat series from dividing zero by zero; its points then all lie on
  // the bottom line.
  const span = Math.max(1e-6, series.reduce((high, value) => Math.max(high, value)) - lowest);
  // Two points are drawn even at progress 0, so that there is a line to stroke. Four values at 0.8
  // give floor(3.2) = 3.
  const drawn = Math.max(2, Math.floor(series.length * progress));
  const xOf = (point: number) => 14 + (point / (series.length - 1)) * (width - 28);
  const points = series
    .slice(0, drawn)
    .map((value, point): Point => [xOf(point), height - 18 - ((value - lowest) / span) * (height - 50)]);
  Object.assign(context, {
    strokeStyle: curveColor(verdict),
    globalAlpha: 1,
    lineWidth: 9,
    lineJoin: "round",
  });
  strokeLine(context, points);
  // The replay's cursor is a bar 6 wide, centred on the last point drawn.
  if (chart.isReplaying) fillRect(context, TEAL, 0.25, [xOf(drawn - 1) - 3, 8, 6, height - 16]);
}

function curveColor(verdict: boolean | null): string {
  if (verdict === null) return TEAL;
  return verdict ? "#4ADE80" : "#F87171";
}

/** `lines` come oldest first. */
export function drawBets(context: Context, width: number, height: number, lines: readonly BetLine[]): void {
  const lineFont = fontSpec(500, 19, FONT_MONO);
  fillRect(context, "#12091c", 1, [0, 0, width, height]);
  setPen(context, "#F472B6", fontSpec(700, 22, FONT_DISPLAY));
  context.fillText("BETS →  POLYMARKET", 12, 28);
  if (lines.length === 0) {
    setPen(context, FAINT_WHITE, lineFont);
    context.fillText("no real orders yet", 12, 70);
  }
  const shown = lines.slice(-BET_LINES_SHOWN);
  for (const [place, { text, color }] of shown.entries()) {
    // Later lines are newer and stand out more: five lines get opacities of 0.56, 0.67, 0.78, 0.89
    // and 1, and a single line gets 1.
    setPen(context, color, lineFont, 0.45 + (0.55 * (place + 1)) / shown.length);
    context.fillText(text, 12, 56 + 24 * place, width - 24);
  }
}

/**
 * Opacity falls back to 1 unless given, so that text doesn't inherit the transparency of a
 * rectangle filled before it.
 */
function setPen(context: Context, fillStyle: string, font: string, globalAlpha = 1): void {
  Object.assign(context, { fillStyle, font, globalAlpha });
}

function fillRect(
  context: Context,
  fillStyle: string,
  globalAlpha: number,
  rect: readonly [number, number, number, number],
): void {
  Object.assign(context, { fillStyle, globalAlpha });
  context.fillRect(...rect);
}
