/*
 * Draws the small labels of the poker table: name plates, bet chips, the mood pill and the
 * showdown banner. Name plates take two steps. layOutPlates drops, shortens and moves them,
 * writing the results into the plate objects it was given, and drawNamePlates then paints them
 * wherever they are without checking for overlaps. Both steps size a plate through plateWidth, so
 * the space reserved agrees with the shape painted. The other painters need no layout step.
 */
import { circlePath, fillDisc, fillPath, roundRectPath, strokePath } from "#ui/kit/canvas/shapes";
import { drawText, textWidth } from "#ui/kit/canvas/text";
import { FONT_DISPLAY, FONT_MONO, fontSpec } from "../../kit/hud/fonts";
import { boxAround, overlapsAny, type ScreenBox } from "../../kit/hud/screenBox";
import { serifItalic } from "../paintings/serifFont";
import {
  type Context,
  drawChipGlyph,
  ellipsize,
  keepInside,
  type Output,
  OVERLAY_CREAM,
  OVERLAY_GOLD,
  SIDE_LOOKS,
  sideOf,
  withShadow,
} from "./overlayKit";

export interface NamePlate {
  /** Of its middle. */
  x: number;
  y: number;
  name: string;
  color: string;
  /**
   * Null leaves out the YES or NO tag and makes the plate narrower.
   */
  vote: boolean | null;
  dim: boolean;
}

export interface BetChip {
  x: number;
  /**
   * The anchor, not the middle of the chip, which is drawn 10 * s lower.
   */
  y: number;
  text: string;
  yes: boolean;
  color: string;
}

export interface Showdown {
  line: string;
  color: string;
  /** Its age in seconds. */
  t: number;
}

export const SHOWDOWN_S = 3.6;
const PLATE_HEIGHT = 23;
const PLATE_GAP = 2;
const MAX_PLATE_TEXT_WIDTH = 230;
const MAX_MOOD_WIDTH = 170;
const SHADOW = "rgba(0, 0, 0, 0.6)";

const plateFont = (s: number) => fontSpec(700, 12 * s, FONT_DISPLAY, true);

/** The plates of those who are in the picture: each whole, inside it, and clear of the others. */
export function layOutPlates(
  { context, width }: Output,
  plates: readonly NamePlate[],
  s: number,
): NamePlate[] {
  // Decided by the given middle, before any moving; otherwise keepInside would pull someone from
  // outside into the picture.
  const shown = plates.filter(({ x }) => x >= 0 && x <= width);
  for (const plate of shown) {
    // The order matters: the shortened name sets the width, and the width sets how far the plate
    // must move. The caller's own objects are changed.
    plate.name = fitPlateText(context, plate.name, s);
    const half = plateWidth(context, plate, s) / 2;
    // keepInside works on the left edge, so half the width is taken off before and added again
    // after.
    plate.x = keepInside(plate.x - half, 2 * half, width, PLATE_GAP * s) + half;
  }
  // Comes last, because whether two plates overlap depends on their final x and width.
  spreadPlates(context, shown, s);
  return shown;
}

/** Cuts the name, never the fair value that follows it. */
function fitPlateText(context: Context, text: string, s: number): string {
  const room = MAX_PLATE_TEXT_WIDTH * s;
  if (textWidth(context, text, plateFont(s)) <= room) return text;
  // Looks for the last separator, so any other part of the text before the value is cut along with
  // the name. Without a separator the whole text counts as the name.
  const split = text.lastIndexOf(" · ");
  const value = split < 0 ? "" : text.slice(split);
  const name = text.slice(0, text.length - value.length);
  // Measures in the font left set by textWidth above. If the value alone fills the room, the name
  // still keeps one character and the ellipsis.
  return ellipsize(context, name, room - context.measureText(value).width) + value;
}

/** Moves each plate that would cover one above it to below that one, so that they keep their order. */
function spreadPlates(context: Context, plates: readonly NamePlate[], s: number): void {
  const taken: ScreenBox[] = [];
  const height = (PLATE_HEIGHT + PLATE_GAP) * s;
  // Works from the top down, so a plate only ever moves downward. The sort copies the list but not
  // the plates, so the new y values reach the caller.
  for (const plate of plates.toSorted((a, b) => a.y - b.y)) {
    const width = plateWidth(context, plate, s) + 3 * PLATE_GAP * s;
    const box = () => boxAround(plate.x, plate.y, width, height);
    // Taken from the highest lower edge to the lowest: a plate pushed below one may now cover the
    // next, which is tested after it.
    for (const other of taken.toSorted((a, b) => a.y1 - b.y1)) {
      // The box height includes the gap, so stacked plates of 23 end up 25 apart at s = 1.
      if (overlapsAny(box(), [other])) plate.y = other.y1 + height / 2;
    }
    taken.push(box());
  }
}

export function drawNamePlates(context: Context, plates: readonly NamePlate[], s: number): void {
  const height = PLATE_HEIGHT * s;
  context.save();
  for (const plate of plates) {
    const { x, y, name, color, vote, dim } = plate;
    const width = plateWidth(context, plate, s);
    const left = x - width / 2;
    // Set for every plate, as one save spans the whole loop and a dimmed plate would otherwise dim
    // those after it.
    context.globalAlpha = dim ? 0.6 : 1;
    roundRectPath(context, left, y - height / 2, width, height, height / 2);
    withShadow(context, SHADOW, 8 * s, 2 * s, () => fillPath(context, "rgba(22, 14, 9, 0.9)"));
    strokePath(context, "rgba(201, 165, 90, 0.85)", 1.2 * s);
    fillDisc(context, left + 11 * s, y, 4 * s, color);
    drawText(context, name, left + 19 * s, y + 1, { font: plateFont(s), color: OVERLAY_CREAM });
    if (vote === null) continue;

    // The name starts at 19 * s, which leaves a gap of 5 * s before the tag. The tag is 32 * s
    // wide and ends 6 * s before the plate's edge; these figures add up to the 62 in plateWidth.
    const tagLeft = left + context.measureText(name).width + 24 * s;
    roundRectPath(context, tagLeft, y - 8.5 * s, 32 * s, 17 * s, 8.5 * s);
    fillPath(context, SIDE_LOOKS[sideOf(vote)].ink);
    const font = fontSpec(800, 10.5 * s, FONT_DISPLAY);
    drawText(context, sideOf(vote), tagLeft + 16 * s, y + 1, { font, color: "#fff", align: "center" });
  }
  context.restore();
}

/** A forecaster's fair value, on a chip of the side that it bets. */
export function drawBetChips(context: Context, chips: readonly BetChip[], s: number): void {
  const radius = 15 * s;
  context.save();
  for (const { x, y: anchorY, text, yes, color } of chips) {
    const y = anchorY + 10 * s;
    const look = SIDE_LOOKS[sideOf(yes)];
    withShadow(context, SHADOW, 8 * s, 0, () => drawChipGlyph(context, x, y, radius, look.chip));
    // Over the chip's inner ring, which would strike the figure through.
    fillDisc(context, x, y, 0.74 * radius, look.chip);
    // At s = 1 this ring, 2 wide at a radius of 16.5, ends 17.5 from the middle. The label below
    // is centred at 15 + 9 = 24 and starts at 24 - 6.5 = 17.5, so the two just touch.
    circlePath(context, x, y, radius + 1.5 * s);
    strokePath(context, color, 2 * s);
    const figureFont = fontSpec(800, 11.5 * s, FONT_DISPLAY);
    drawText(context, text, x, y + 1, { font: figureFont, color: "#fff", align: "center" });
    const sideY = y + radius + 9 * s;
    roundRectPath(context, x - 12 * s, sideY - 6.5 * s, 24 * s, 12 * s, 6 * s);
    fillPath(context, "rgba(22, 14, 9, 0.86)");
    const font = fontSpec(800, 8.5 * s, FONT_MONO);
    drawText(context, sideOf(yes), x, sideY, { font, color: look.light, align: "center" });
  }
  context.restore();
}

export function drawMoodPill(
  { context, width: outputWidth }: Output,
  { x, y }: { x: number; y: number },
  { name, color }: { name: string; color: string },
  s: number,
): void {
  const captionFont = fontSpec(600, 10 * s, FONT_MONO);
  const font = fontSpec(800, 14 * s, FONT_DISPLAY, true);
  context.save();
  const captionWidth = textWidth(context, "MOOD", captionFont);
  // The font must be set again, since ellipsize measures in the current one and the caption was
  // measured in another.
  context.font = font;
  const label = ellipsize(context, name, MAX_MOOD_WIDTH * s);
  // The 30 * s is made up of 11 at each end and 8 between caption and label, matching the offsets
  // used for the two texts below.
  const width = captionWidth + textWidth(context, label, font) + 30 * s;
  const left = keepInside(x - width / 2, width, outputWidth, 10 * s);
  roundRectPath(context, left, y - 13 * s, width, 26 * s, 13 * s);
  fillPath(context, "rgba(22, 14, 9, 0.86)");
  withShadow(context, color, 12 * s, 0, () => strokePath(context, color, 2 * s));
  drawText(context, "MOOD", left + 11 * s, y + 1, { font: captionFont, color: OVERLAY_GOLD });
  drawText(context, label, left + 19 * s + captionWidth, y + 1, { font, color });
  context.restore();
}

export function drawShowdown(
  { context, width, height }: Output,
  { line, color, t }: Showdown,
  s: number,
): void {
  // Over the first 0.25 s the banner fades in and slides down 14 * s to its place at 17% of the
  // height.
  const entry = Math.min(1, t / 0.25);
  // Fades out over the last half second: at t = 3.35 the factor is 0.25 / 0.5 = 0.5. From 3.6 on
  // it is zero or less, and nothing is drawn.
  const alpha = entry * Math.min(1, (SHOWDOWN_S - t) / 0.5);
  if (alpha <= 0) return;
  const [x, y] = [width / 2, 0.17 * height - 14 * s * (1 - entry)];
  const heading = { font: serifItalic(30 * s), color: "#E6C77E", align: "center" } as const;
  const font = fontSpec(700, 15 * s, FONT_DISPLAY, true);
  context.save();
  context.globalAlpha = alpha;
  const boxWidth =
    Math.max(textWidth(context, line, font), textWidth(context, "Showdown", heading.font)) + 70 * s;
  roundRectPath(context, x - boxWidth / 2, y - 37 * s, boxWidth, 74 * s, 14 * s);
  withShadow(context, SHADOW, 20 * s, 0, () => fillPath(context, "rgba(16, 10, 7, 0.92)"));
  strokePath(context, OVERLAY_GOLD, 1.5 * s);
  drawText(context, "Showdown", x, y - 12 * s, heading);
  drawText(context, line, x, y + 20 * s, { font, color, align: "center" });
  // A chip at each end, centred 22 * s from the edge with a radius of 10 * s. It reaches 32 * s
  // inward, and the box leaves 35 * s on each side of its widest text.
  for (const side of [-1, 1]) drawChipGlyph(context, x + side * (boxWidth / 2 - 22 * s), y, 10 * s, color);
  context.restore();
}

function plateWidth(context: Context, { name, vote }: NamePlate, s: number): number {
  // The fixed part must match the offsets in drawNamePlates: 28 * s for the disc and the ends, and
  // 34 * s more for the tag.
  return textWidth(context, name, plateFont(s)) + (vote === null ? 28 : 62) * s;
}
