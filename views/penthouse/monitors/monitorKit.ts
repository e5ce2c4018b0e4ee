/*
 * Draws the parts that the monitors share, from texts, rectangles and pills to headers, notes and
 * rows, and fits texts to a width. Painters call these helpers with one Screen, and paintText and
 * paintRect mix what they draw into its checksum, so equal pictures end with equal sums. Anything
 * drawn on the context directly stays out of that sum. Fonts and shortened texts are cached across
 * repaints, since the same ones are asked for again and again.
 */
import type { Maybe } from "#model/engine/maybe";
import { fillBlock } from "#ui/kit/canvas/shapes";
import type { TextLook } from "#ui/kit/canvas/text";
import { isMissing } from "#ui/kit/formatters";
import { drawBox } from "../../kit/hud/drawBox";
import { FONT_DISPLAY, FONT_MONO, fontSpec } from "../../kit/hud/fonts";
import type { DeskMode } from "../rules/agentDesk";
import type { ToolGroup } from "../rules/toolGroup";

/** A canvas to paint on, its size in pixels, and the time in milliseconds since the epoch. */
export interface Screen {
  context: CanvasRenderingContext2D;
  w: number;
  h: number;
  /**
   * Ages and highlights are worked out from this one value, so everything in a repaint agrees on
   * the time.
   */
  now: number;
  /** Of every text and rectangle painted, by which an unchanged picture is recognised. */
  checksum: number;
}

/** Paints a whole screen, and keeps no state. */
export type Painter = (screen: Screen) => void;

export const MONITOR_COLORS = {
  text: "#E2E8F0",
  body: "#CBD5E1",
  soft: "#94A3B8",
  muted: "#64748B",
  faint: "#334155",
  good: "#4ADE80",
  bad: "#F87171",
  warn: "#FBBF24",
  cyan: "#22D3EE",
};

/** Dark enough for white lettering. */
export const PILL_COLORS = { win: "#15803D", loss: "#B91C1C", flat: "#334155" };

export const GROUP_COLORS: Record<ToolGroup, string> = {
  research: "#38BDF8",
  forecast: "#FBBF24",
  order: "#F472B6",
  account: "#A78BFA",
  build: "#34D399",
  other: "#94A3B8",
};

export const MODE_COLORS: Record<DeskMode, string> = { live: "#EF4444", paper: "#3B82F6", off: "#475569" };

/**
 * How long a row stays lit after its event.
 */
const FRESH_MS = 2500;
const CHECKSUM_PRIME = 16_777_619;

export const display = fontsOf(FONT_DISPLAY, true);
export const mono = fontsOf(FONT_MONO, false);

/** Sixty screens ask for the same few fonts in every row. */
function fontsOf(family: string, withEmoji: boolean): (weight: number, px: number) => string {
  // Each family has its own map, so the key needs only weight and size.
  const fonts = new Map<number, string>();
  return (weight, px) => {
    // Weight 700 at 22.3 px gives 700022. Sizes that round to the same pixel share an entry, and
    // the first one asked for makes the font string.
    const key = weight * 1000 + Math.round(px);
    const font = fonts.get(key) ?? fontSpec(weight, px, family, withEmoji);
    fonts.set(key, font);
    return font;
  };
}

/**
 * Zero counts as good; only a missing value is muted.
 */
export function signColor(value: Maybe<number>): string {
  if (isMissing(value)) return MONITOR_COLORS.muted;
  return value < 0 ? MONITOR_COLORS.bad : MONITOR_COLORS.good;
}

/** A text that is wider than `maxWidth` is cut. */
export function paintText(screen: Screen, text: string, x: number, y: number, style: TextLook): void {
  const { context } = screen;
  const { font, color, align = "left", baseline = "middle", maxWidth } = style;
  // The font must be set before fitTextOnce runs, because measuring uses the context's current
  // font.
  context.font = font;
  context.fillStyle = color;
  context.textAlign = align;
  context.textBaseline = baseline;
  context.fillText(maxWidth === undefined ? text : fitTextOnce(context, text, font, maxWidth), x, y);
  // Text and position go into the sum together, the color in a second step with a neutral
  // position.
  addToChecksum(screen, text, x, y);
  addToChecksum(screen, color, 0, 0);
}

/** Returns the text's width, for what has to keep clear of it. */
export function paintMeasuredText(
  screen: Screen,
  text: string,
  x: number,
  y: number,
  style: TextLook,
): number {
  paintText(screen, text, x, y, style);
  // Relies on paintText having left the font set. The width is that of the whole text, also when
  // the style has a maxWidth.
  return screen.context.measureText(text).width;
}

export function paintRect(
  screen: Screen,
  x: number,
  y: number,
  width: number,
  height: number,
  fill: string | CanvasGradient,
): void {
  fillBlock(screen.context, x, y, width, height, fill);
  addToChecksum(screen, fill, x, y);
}

/**
 * Folds one drawn item into the running 32-bit sum. Each step multiplies before it mixes in the
 * next value, so the order of painting counts as well. The XOR drops fractions: an x of 12.3 and
 * one of 12.9 both count as 12.
 */
function addToChecksum(screen: Screen, look: string | CanvasGradient, x: number, y: number): void {
  // A gradient has no text to mix in, so it counts by its position alone.
  const text = typeof look === "string" ? look : "";
  let sum = Math.imul(Math.imul(screen.checksum, CHECKSUM_PRIME) ^ x, CHECKSUM_PRIME) ^ y;
  for (let index = 0; index < text.length; index++)
    sum = Math.imul(sum, CHECKSUM_PRIME) ^ text.charCodeAt(index);
  screen.checksum = sum;
}

/** From the top of the screen down to `bottom`. */
export function paintGradient(screen: Screen, from: string, to: string, bottom: number): void {
  const gradient = screen.context.createLinearGradient(0, 0, 0, bottom);
  gradient.addColorStop(0, from);
  gradient.addColorStop(1, to);
  paintRect(screen, 0, 0, screen.w, bottom, gradient);
}

export function paintPanelBackground(screen: Screen): void {
  paintGradient(screen, "#0b1220", "#060a12", screen.h);
}

/** Returns its height. */
export function paintMonitorHeader(screen: Screen, title: string, note: string, accent: string): number {
  const { w, h } = screen;
  // A screen 432 px high reaches the limit of 52; one of 216 px gets 30.
  const height = Math.round(Math.min(0.14 * h, 52));
  // Two pixels below the true middle, as the accent strip takes up the top edge.
  const middle = height / 2 + 2;
  paintRect(screen, 0, 0, w, height, "rgba(255,255,255,0.03)");
  paintRect(screen, 0, 0, w, Math.max(3, Math.round(0.07 * height)), accent);
  paintRect(screen, 0, height, w, 1, "rgba(255,255,255,0.06)");
  const noteStyle: TextLook = {
    font: mono(600, 0.32 * height),
    color: MONITOR_COLORS.muted,
    align: "right",
  };
  // The note is painted first because its width decides how much room the title has. On a 768 px
  // screen a note of 200 px leaves the title 768 - 28 - 224 = 516 px, which keeps 24 px between
  // the two.
  const noteRoom = note ? paintMeasuredText(screen, note, w - 14, middle, noteStyle) + 24 : 0;
  paintText(screen, title, 14, middle, {
    font: display(700, 0.42 * height),
    color: MONITOR_COLORS.text,
    maxWidth: w - 28 - noteRoom,
  });
  return height;
}

/** `y` is its middle. */
export function paintPill(
  screen: Screen,
  text: string,
  x: number,
  y: number,
  style: { color: string; size: number; align?: "left" | "center" | "right" },
): void {
  const { context } = screen;
  const { color, size, align = "left" } = style;
  const font = display(800, size);
  // Set ahead of paintText because the pill's width is measured before its text is painted.
  context.font = font;
  const width = context.measureText(text).width + 1.2 * size;
  // Turns the anchor into a left edge: with a width of 60 and an x of 100 the pill starts at 100,
  // 70 or 40 for left, center and right.
  const left = x - width * { left: 0, center: 0.5, right: 1 }[align];
  context.fillStyle = color;
  // The radius is half the height, which makes the ends round. drawBox is given no color, so
  // fillStyle has to be set before it.
  drawBox(context, left, y - 0.8 * size, width, 1.6 * size, 0.8 * size);
  paintText(screen, text, left + width / 2, y + 1, { font, color: "#ffffff", align: "center" });
}

/** In the middle of what lies below `top`. */
export function paintEmptyNote(screen: Screen, top: number, title: string, sub?: string): void {
  const { w, h } = screen;
  // On a 432 px screen with a 52 px header this is 242; with a second line the title moves up to
  // 228 and the second line sits at 260.
  const middle = (top + h) / 2;
  const centred = { align: "center", maxWidth: w - 40 } as const;
  paintText(screen, title, w / 2, sub ? middle - 14 : middle, {
    ...centred,
    font: display(600, Math.min(26, w / 20)),
    color: MONITOR_COLORS.soft,
  });
  if (!sub) return;
  paintText(screen, sub, w / 2, middle + 18, {
    ...centred,
    font: mono(500, Math.min(17, w / 30)),
    color: MONITOR_COLORS.muted,
  });
}

/**
 * Stripes the odd rows, counted from zero, so the first row stays plain.
 */
export function paintRowStripe(screen: Screen, index: number, top: number, height: number): void {
  if (index % 2 === 1) paintRect(screen, 0, top, screen.w, height, "rgba(255,255,255,0.025)");
}

/** Lights up the row of something that has just happened. False when it is too old for that. */
export function paintFreshRow(
  screen: Screen,
  at: number,
  top: number,
  height: number,
  peakAlpha: number,
): boolean {
  // Falls from 1 to 0 over FRESH_MS: an event 1250 ms old gives 0.5. The upper limit holds for an
  // event dated later than the screen's time.
  const freshness = Math.min(1, 1 - (screen.now - at) / FRESH_MS);
  if (freshness <= 0) return false;
  // The alpha is part of the fill string, so a fading row changes the checksum from one repaint to
  // the next.
  paintRect(screen, 0, top, screen.w, height, `rgba(56,189,248,${(peakAlpha * freshness).toFixed(3)})`);
  return true;
}

/**
 * Keeps 10 px free at the bottom and gives at least one row, even where none fits: (576 - 52 - 10)
 * / 40 is 12.85, so 12 rows.
 */
export function rowsThatFit(height: number, top: number, rowHeight: number): number {
  return Math.max(1, Math.floor((height - top - 10) / rowHeight));
}

type Measurer = Pick<CanvasRenderingContext2D, "measureText">;
type FittedText = { font: string; maxWidth: number; fitted: string };

const FITTED_TEXTS_MAX = 200;
/**
 * Keyed weakly by context, so a canvas that is dropped takes its cached texts with it.
 */
const fittedTexts = new WeakMap<Measurer, Map<string, FittedText>>();

/** In the context's font. Never splits a code point. */
export function fitText(context: Measurer, text: string, maxWidth: number): string {
  if (maxWidth <= 0) return "";
  if (context.measureText(text).width <= maxWidth) return text;
  // Spreading splits by code point, which keeps an emoji's surrogate pair together.
  const characters = [...text];
  const cutAt = (length: number) => `${characters.slice(0, length).join("").trimEnd()}…`;
  // A binary search between a length taken to fit and one known to be too long. With one unit per
  // character, "one two" within 5 tries 3 (fits), 5 (too wide) and 4 (fits), and ends as "one…"
  // because the trailing space is trimmed.
  let [fits, overflows] = [0, characters.length];
  while (overflows - fits > 1) {
    const length = (fits + overflows) >> 1;
    if (context.measureText(cutAt(length)).width <= maxWidth) fits = length;
    else overflows = length;
  }
  // When nothing fits, the length is still 0 and the ellipsis is returned alone, even if it is
  // wider than maxWidth.
  return cutAt(fits);
}

/** A screen cuts the same titles at every repaint, and the search for the cut is most of a repaint's garbage. */
function fitTextOnce(context: Measurer, text: string, font: string, maxWidth: number): string {
  const known = fittedTexts.get(context) ?? new Map<string, FittedText>();
  const last = known.get(text);
  // One result is kept per text, so a request in another font or width replaces the last one.
  if (last?.font === font && last.maxWidth === maxWidth) return last.fitted;
  // Emptying the whole map keeps it at 200 entries or fewer; the texts still in use are fitted
  // again at their next paint.
  if (known.size >= FITTED_TEXTS_MAX) known.clear();
  const fitted = fitText(context, text, maxWidth);
  fittedTexts.set(context, known.set(text, { font, maxWidth, fitted }));
  return fitted;
}

/** What doesn't fit is cut from the last line. */
export function wrapText(context: Measurer, text: string, maxWidth: number, maxLines: number): string[] {
  const lines: string[] = [];
  // Runs of white space count as one break. An empty text still gives one empty line.
  for (const word of text.trim().split(/\s+/)) {
    const joined = `${lines.at(-1)} ${word}`;
    // Once the last line is reached, every further word is joined to it however long it gets, and
    // fitText cuts it below. The first word has no line to join and starts one, so maxLines must
    // be at least 1.
    const joins =
      lines.length === maxLines || (lines.length > 0 && context.measureText(joined).width <= maxWidth);
    if (joins) lines[lines.length - 1] = joined;
    else lines.push(word);
  }
  return lines.map((line) => fitText(context, line, maxWidth));
}
