/*
 * Draws the card of a poker hand and the stamp that lands beside it. The texts are wrapped and cut
 * first, because the number of lines decides the card's height and so its place. The card is then
 * painted at its resting coordinates under a transform that carries it there from the starting
 * point, showing its back for the first part of the flight and its face after that. The stamp
 * comes last, outside that transform, and is placed against the resting card. Nothing is kept
 * between calls: the frame follows from the hand's own clocks and flags.
 */
import { clamp } from "#model/values/clamp";
import { fillPath, roundRectPath, strokePath } from "#ui/kit/canvas/shapes";
import { drawText, textWidth } from "#ui/kit/canvas/text";
import { FONT_DISPLAY, FONT_MONO, fontSpec } from "../../kit/hud/fonts";
import { wrapLines } from "../../kit/hud/wrapLines";
import { lerp } from "../../kit/math";
import type { HandStamp, HandTexts, PokerHand } from "../hands/PokerHand";
import { TABLE_COLORS } from "../hands/tableHost";
import { FONT_SERIF } from "../paintings/serifFont";
import {
  type Context,
  drawChipGlyph,
  easeOut,
  ellipsize,
  keepInside,
  type Output,
  OVERLAY_CREAM,
  OVERLAY_GOLD,
  OVERLAY_INK,
  OVERLAY_PAPER,
  SIDE_LOOKS,
  withShadow,
} from "./overlayKit";

interface Point {
  x: number;
  y: number;
}

/** By its middle. */
interface Card extends Point {
  width: number;
  height: number;
}

/**
 * Taken from the return value, so a field added in layOutTexts reaches the painters without a
 * second declaration.
 */
type Layout = ReturnType<typeof layOutTexts>;

const CARD_WIDTH = 410;
const PADDING = 24;
const MARGIN = 10;
const FLIGHT_S = 0.55;
const STAMP_GAP = 16;
/** A kicker that is up to so much too wide is narrowed, not cut. */
const KICKER_SQUEEZE = 1.25;

const titleFont = (s: number) => fontSpec(700, 25 * s, FONT_DISPLAY, true);
const factsFont = (s: number) => fontSpec(600, 14.5 * s, FONT_DISPLAY, true);

/** The card of the running hand. It flies in from `from`, and its lower edge comes to rest on `rest`. */
export function drawHandCard(output: Output, hand: PokerHand, from: Point, rest: Point, s: number): void {
  const { context } = output;
  // Runs from 0 to 1 over the first 0.55 of hand.t and stays at 1 after that.
  const flight = Math.min(1, hand.t / FLIGHT_S);
  // Opaque from a flight of 0.4 on, so the card has fully appeared before it turns over. The
  // second factor fades it out as outT goes to 1.
  const alpha = Math.min(1, 2.5 * flight) * (1 - hand.outT);
  // Leaves before the save, so there is nothing to restore; the stamp is skipped as well.
  if (alpha <= 0) return;
  context.save();
  // Measuring changes the context's font, so it happens after the save. It must also precede the
  // height, which counts the title lines.
  const layout = layOutTexts(context, hand.texts, s);
  const width = CARD_WIDTH * s;
  const height =
    (122 + 30 * layout.titleLines.length + (layout.hasFactsLine ? 24 : 0) + (hand.areVotesOpen ? 42 : 0)) * s;
  // Shares handCardLeft with outside callers, so what they align to the card follows the same
  // clamping at the picture's edges.
  const x = handCardLeft(output, rest, s) + width / 2;
  const y = keepInside(rest.y - height, height, output.height, MARGIN * s) + height / 2;
  const card = { x, y, width, height };

  const eased = easeOut(flight);
  const size = lerp(0.35, 1, eased);
  // The width shrinks to nothing and grows back like a card turned about its upright axis. It is
  // edge-on when 1.1 * flight is 0.5, at a flight of about 0.45, which is why the face replaces
  // the back at that value. The floor of 0.02 keeps the scale from reaching zero.
  const turnOver = Math.max(0.02, Math.abs(Math.cos(Math.PI * Math.min(1, 1.1 * flight))));
  context.globalAlpha = alpha;
  // This translation and the one back by the card's middle enclose the rotation and scaling, so
  // both act about the middle and the painters can use resting coordinates. The sine raises the
  // path by up to 40 * s halfway and is 0 at both ends.
  context.translate(lerp(from.x, x, eased), lerp(from.y, y, eased) - 40 * s * Math.sin(Math.PI * eased));
  context.rotate(-0.25 * (1 - eased));
  context.scale(size * turnOver, size);
  context.translate(-x, -y);
  if (flight > 0.45) drawFace(context, card, hand, layout, s);
  else drawBack(context, card, s);
  context.restore();
  // Drawn after the restore, so the stamp takes on neither the card's tilt nor its squeezed width.
  // It fades with outT like the card.
  if (hand.stamp) drawStamp(output, card, hand.stamp, 1 - hand.outT, s);
}

export function handCardLeft(output: Output, rest: Point, s: number): number {
  const width = CARD_WIDTH * s;
  return keepInside(rest.x - width / 2, width, output.width, MARGIN * s);
}

/**
 * Changes the context's font and does not put it back; the caller's save and restore cover that.
 */
function layOutTexts(context: Context, texts: HandTexts, s: number) {
  const room = (CARD_WIDTH - 2 * PADDING) * s;
  context.font = titleFont(s);
  const wrapped = wrapLines(context, texts.title, room);
  // At most two lines are kept. If a third existed, the second gets the ellipsis even when it fits
  // by itself, so that the reader sees that text is missing.
  const titleLines = wrapped
    .slice(0, 2)
    .map((line, row) => ellipsize(context, row === 1 && wrapped.length > 2 ? `${line}…` : line, room));

  const dirFontAt = (px: number) => fontSpec(800, px * s, FONT_DISPLAY);
  let px = 23;
  // Goes down from 23 by one until the line fits, and stops at 15, where ellipsize cuts the rest.
  // The width is tested before the lower limit, so the last size measured is the size chosen;
  // ellipsize measures in the current font and counts on textWidth having left that one set.
  while (textWidth(context, texts.dirLine, dirFontAt(px)) > room && px > 15) px -= 1;
  const dirLine = ellipsize(context, texts.dirLine, room);
  const factsOffset = context.measureText(dirLine).width + 12 * s;

  // The facts share the direction's line if they fit after a gap of 12 * s. Otherwise they get a
  // line of their own, and the card grows by 24 * s for it.
  const hasFactsLine =
    texts.facts !== "" && factsOffset + textWidth(context, texts.facts, factsFont(s)) > room;
  const facts = ellipsize(context, texts.facts, room);
  return { titleLines, dirLine, dirFont: dirFontAt(px), facts, factsOffset, hasFactsLine };
}

/**
 * Takes the card by its middle and moves every side inward by the inset, so nested frames stay
 * concentric. The stamp uses it too.
 */
function insetPath(context: Context, { x, y, width, height }: Card, inset: number, radius: number): void {
  roundRectPath(
    context,
    x - width / 2 + inset,
    y - height / 2 + inset,
    width - 2 * inset,
    height - 2 * inset,
    radius,
  );
}

function drawBody(context: Context, card: Card, color: string, s: number): void {
  insetPath(context, card, 0, 16 * s);
  withShadow(context, "rgba(0, 0, 0, 0.55)", 24 * s, 8 * s, () => fillPath(context, color));
}

function drawBack(context: Context, card: Card, s: number): void {
  drawBody(context, card, "#6b1020", s);
  insetPath(context, card, 10 * s, 10 * s);
  strokePath(context, OVERLAY_GOLD, 3 * s);
}

function drawFace(context: Context, card: Card, hand: PokerHand, layout: Layout, s: number): void {
  const { width, height } = card;
  const [left, top] = [card.x - width / 2, card.y - height / 2];
  // Also yields the folded color while approved is null, so the frame below tests for null first
  // and stays gold until there is a verdict.
  const verdictColor = hand.approved ? TABLE_COLORS.called : TABLE_COLORS.folded;
  drawBody(context, card, OVERLAY_PAPER, s);
  insetPath(context, card, 8 * s, 11 * s);
  strokePath(context, hand.approved === null ? OVERLAY_GOLD : verdictColor, 3 * s);
  insetPath(context, card, 13 * s, 8 * s);
  strokePath(context, "rgba(201, 165, 90, 0.55)", s);
  const spade = { font: fontSpec(400, 22 * s, FONT_SERIF), color: OVERLAY_INK, align: "center" } as const;
  drawText(context, "♠", left + width - 28 * s, top + 30 * s, spade);
  drawText(context, "♠", left + 28 * s, top + height - 28 * s, spade);

  const x = left + PADDING * s;
  // The steps of y must agree with the height worked out in drawHandCard. With one title line and
  // s = 1, the direction lies 32 + 32 + 30 + 6 = 100 below the top. The tally is then at 138 of
  // 194, or at 162 of 218 when the facts have their own line, which leaves 56 below it in both
  // cases.
  let y = top + 32 * s;
  const kickerFont = fontSpec(600, 12 * s, FONT_MONO, true);
  const maxWidth = width - 70 * s;
  context.font = kickerFont;
  // At s = 1 the room is 410 - 70 = 340 and the cut comes at 425. A kicker of 400 is drawn whole
  // but narrowed to 340; one of 500 is first cut to 425.
  const kicker = ellipsize(context, `HAND #${hand.n}  ·  ${hand.texts.kicker}`, KICKER_SQUEEZE * maxWidth);
  drawText(context, kicker, x, y, { font: kickerFont, color: "#8a6a2a", maxWidth });
  y += 32 * s;
  for (const line of layout.titleLines) {
    drawText(context, line, x, y, { font: titleFont(s), color: OVERLAY_INK });
    y += 30 * s;
  }
  y += 6 * s;
  drawText(context, layout.dirLine, x, y, { font: layout.dirFont, color: SIDE_LOOKS[hand.texts.dir].ink });
  const facts = { font: factsFont(s), color: "#5b4a36" };
  if (layout.hasFactsLine) drawText(context, layout.facts, x, y + 26 * s, facts);
  else drawText(context, layout.facts, x + layout.factsOffset, y + 1, facts);
  if (hand.areVotesOpen) drawTally(context, hand, x, y + (layout.hasFactsLine ? 62 : 38) * s, s);
}

/** The chips light up as the bets are laid, those for YES first. */
function drawTally(
  context: Context,
  { yes, no, shownVotes }: PokerHand,
  left: number,
  y: number,
  s: number,
): void {
  const radius = 8 * s;
  const sideFont = fontSpec(800, 14 * s, FONT_MONO);
  let x = left + 40 * s;
  // Moves the shared x on past each chip, so the calls below must stay in order from left to
  // right.
  const drawChips = (count: number, lit: number, color: string) => {
    for (let chip = 0; chip < count; chip++) {
      drawChipGlyph(context, x + radius, y, radius, color, chip < lit);
      x += 2 * radius + 5 * s;
    }
  };
  // The votes shown fill YES before NO gets any. With 4 for YES and 2 for NO, 3 shown give 3 and
  // 0, and 5 shown give 4 and 1.
  const [shownYes, shownNo] = [Math.min(yes, shownVotes), clamp(shownVotes - yes, 0, no)];
  drawText(context, "YES", left, y, { font: sideFont, color: SIDE_LOOKS.YES.ink });
  drawChips(yes, shownYes, SIDE_LOOKS.YES.chip);
  const score = { font: fontSpec(800, 19 * s, FONT_MONO), color: OVERLAY_INK };
  const scoreText = `${shownYes} – ${shownNo}`;
  drawText(context, scoreText, x + 10 * s, y, score);
  // Covers the gap of 10 * s before the score, its width and 14 * s after it. The measurement
  // relies on drawText leaving the score's font set.
  x += 24 * s + context.measureText(scoreText).width;
  drawChips(no, shownNo, SIDE_LOOKS.NO.chip);
  drawText(context, "NO", x + 4 * s, y, { font: sideFont, color: SIDE_LOOKS.NO.ink });
}

function drawStamp(
  output: Output,
  card: Card,
  { text, sub, color, t }: HandStamp,
  fade: number,
  s: number,
): void {
  const { context } = output;
  const font = fontSpec(800, 40 * s, FONT_DISPLAY);
  const subFont = fontSpec(700, 16 * s, FONT_DISPLAY);
  context.save();
  context.font = subFont;
  const subLine = ellipsize(context, sub, 340 * s);
  const width = Math.max(textWidth(context, subLine, subFont), textWidth(context, text, font)) + 44 * s;
  // Centred on 0, 0 because the context is moved to the stamp's middle before painting; placeStamp
  // reads just its size.
  const stamp = { x: 0, y: 0, width, height: 90 * s };
  const { x, y } = placeStamp(output, card, stamp, s);
  // Falls from 2.2 times the size to 1 within 0.18, fastest at the start: at t = 0.09 easeOut
  // gives 0.875 and the scale is already 1.15.
  const slam = 2.2 - 1.2 * easeOut(t / 0.18);

  context.globalAlpha = Math.min(1, t / 0.08) * fade;
  context.translate(x, y);
  context.rotate(-0.06);
  context.scale(slam, slam);
  insetPath(context, stamp, 0, 12 * s);
  withShadow(context, "rgba(0, 0, 0, 0.6)", 20 * s, 0, () => fillPath(context, "rgba(16, 10, 7, 0.94)"));
  strokePath(context, OVERLAY_GOLD, 2 * s);
  insetPath(context, stamp, 6 * s, 8 * s);
  strokePath(context, color, 3 * s);
  withShadow(context, color, 14 * s, 0, () =>
    drawText(context, text, 0, -13 * s, { font, color, align: "center" }),
  );
  drawText(context, subLine, 0, 24 * s, { font: subFont, color: OVERLAY_CREAM, align: "center" });
  context.restore();
}

/** The stamp's middle: right of the card, else left of it, else above it. */
function placeStamp(output: Output, card: Card, { width, height }: Card, s: number): Point {
  const margin = MARGIN * s;
  const reach = card.width / 2 + STAMP_GAP * s + width / 2;
  // The right side is tried first. Both candidates lie beyond the card's edge by STAMP_GAP, and
  // one counts only if the whole stamp keeps the margin at both ends of the picture.
  const beside = [card.x + reach, card.x - reach].find(
    (x) => x - width / 2 >= margin && x + width / 2 <= output.width - margin,
  );
  // Beside the card the stamp is centred on the card's middle; above it, its lower edge ends 8 * s
  // over the card's top, unless the clamp below pushes it back down into the picture.
  const top = beside === undefined ? card.y - card.height / 2 - 8 * s - height : card.y - height / 2;
  return {
    x: beside ?? keepInside(card.x - width / 2, width, output.width, margin) + width / 2,
    y: keepInside(top, height, output.height, margin) + height / 2,
  };
}
