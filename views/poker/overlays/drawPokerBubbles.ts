/*
 * Places and paints the speech bubbles of one frame. Placement goes through the rows in order,
 * measures the text and raises a bubble over those placed before it, recording its outline for the
 * next. Painting then makes two passes over the placed bubbles, tails first and bodies second. The
 * rows carry state between frames: placement writes lift and staysDown back into them, so a caller
 * must pass the same row objects again for a bubble to keep its position.
 */
import { clamp } from "#model/values/clamp";
import { fillPath, strokePath } from "#ui/kit/canvas/shapes";
import { drawText } from "#ui/kit/canvas/text";
import { EMOJI_FONTS } from "../../kit/hud/fonts";
import { overlapsAny, type ScreenBox } from "../../kit/hud/screenBox";
import { wrapLines } from "../../kit/hud/wrapLines";
import type { BubbleStyle } from "../cast/personas";
import type { Bubble } from "../cast/SpeechBubbles";
import { type BubbleBox, bubbleOverhang, bubbleShapePath } from "./bubbleShapePath";
import { type Context, keepInside, type Output, withShadow } from "./overlayKit";

/**
 * Changed by placeBubble. A lift is not lowered again when the bubble beneath it goes; it is reset
 * to 0 only through staysDown.
 */
export interface BubbleRow {
  bubble: Bubble;
  style: BubbleStyle;
  /** Where its tail points. */
  x: number;
  y: number;
  /** How far it has been raised to clear older bubbles, before scaling. The painter adds what is needed. */
  lift: number;
  /** It has once found no room above, and stays down from then on: going up and down would flicker. */
  staysDown?: boolean;
}

type PlacedBubble = ReturnType<typeof placeBubble>;

const WRAP_WIDTH = 250;
const MAX_LINES = 3;
const TAIL_LENGTH = 12;
const MARGIN = 8;
const BAND_HEIGHT = 6;
const BOB_HEIGHT = 6;
const POP_S = 0.16;

function bubbleFont({ font, px }: BubbleStyle, s: number): string {
  // Fills the rounded size into the persona's font string and adds the emoji fonts as fallbacks,
  // for characters that its own font lacks.
  return `${font.replace("{px}", String(Math.round(px * s)))}, ${EMOJI_FONTS}`;
}

/** Oldest first. All tails lie under all bodies, so that none crosses a text. */
export function drawPokerBubbles(output: Output, rows: readonly BubbleRow[], s: number, time: number): void {
  const { context } = output;
  const taken: ScreenBox[] = [];
  context.save();
  // The whole list is placed before anything is painted, since the two layers need every position.
  // Placement changes the context's font, so it runs inside the save.
  const placed = rows.map((row) => placeBubble(output, row, taken, s, time));
  context.lineJoin = "round";
  for (const drawLayer of [drawTail, drawBody]) {
    for (const bubble of placed) {
      // Reached when a bubble has outlived its life, or when a flat one has only just begun. It
      // has still taken up room during placement.
      if (bubble.alpha <= 0) continue;
      context.save();
      context.globalAlpha = bubble.alpha;
      pop(context, bubble, s, time);
      drawLayer(context, bubble, s, time);
      context.restore();
    }
  }
  context.restore();
}

function placeBubble(output: Output, row: BubbleRow, taken: ScreenBox[], s: number, time: number) {
  const { context } = output;
  const { bubble, style } = row;
  const { shape } = style;
  const { age, life, seed } = bubble;
  const font = bubbleFont(style, s);
  // The prompt is added before wrapping, so that its width counts towards the first line.
  const text = `${shape === "terminal" ? "> " : ""}${style.upper ? bubble.text.toUpperCase() : bubble.text}`;
  context.font = font;
  // Lines beyond the third are dropped without an ellipsis.
  const lines = wrapLines(context, text, WRAP_WIDTH * s).slice(0, MAX_LINES);
  const lineHeight = 1.3 * style.px * s;
  const padX = (shape === "burst" ? 14 : 12) * s;
  const padY = (shape === "sign" ? 10 : 8) * s;
  const band = shape === "sign" ? BAND_HEIGHT * s : 0;
  const cursorRoom = shape === "terminal" ? 6 * s : 0;
  const width = Math.max(...lines.map((line) => context.measureText(line).width)) + 2 * padX + cursorRoom;
  const height = lines.length * lineHeight + 2 * padY + band;

  const bobRoom = shape === "bouncy" ? BOB_HEIGHT * s : 0;
  const overhang = bubbleOverhang(shape, width, height, s);
  // The margin includes the overhang, so that the tips of a burst, and not just its box, stay
  // inside at the sides.
  const left = keepInside(row.x - width / 2, width, output.width, MARGIN * s + overhang.x);
  // The place without any lift. For a flat bubble 40 high with its tip at 300 and s = 1 it is 300
  // - 40 - 12 = 248, so the box ends 12 above the tip.
  const lowestTop = row.y - height - TAIL_LENGTH * s - overhang.y;
  // A function because row.lift changes in the loop below. The bob goes upward only, so its room
  // is added at the top alone.
  const outline = (): ScreenBox => {
    const top = lowestTop - row.lift * s;
    return {
      x0: left - overhang.x,
      y0: top - overhang.y - bobRoom,
      x1: left + width + overhang.x,
      y1: top + height + overhang.y,
    };
  };
  // Goes from the lowest bubble to the highest: being raised over one can push this bubble into
  // the next one up, which is then still to be tested. With a lower edge at 288 and the other's
  // top at 248, the lift grows by 40 / s.
  for (const other of taken.toSorted((a, b) => b.y0 - a.y0)) {
    if (overlapsAny(outline(), [other])) row.lift += (outline().y1 - other.y0) / s;
  }
  // Set once the lifted top would pass the margin. The bubble then returns to its lowest place and
  // may cover others. This must come before the outline is recorded, so that later bubbles avoid
  // where it really is.
  row.staysDown ||= lowestTop - row.lift * s < MARGIN * s;
  if (row.staysDown) row.lift = 0;
  taken.push(outline());

  const settling = shape === "flat" ? Math.min(1, age / 0.4) : 1;
  // Negative is upward. A bouncy bubble hops by up to 6 * s, while a flat one starts 10 * s high
  // and sinks into place over 0.4. The tip gets the same drift, so tail and body move together.
  const drift = -bobRoom * Math.abs(Math.sin(8 * time + seed)) - 10 * (1 - settling) * s;
  const top = keepInside(lowestTop - row.lift * s + drift, height, output.height, MARGIN * s);
  const box: BubbleBox = { left, top, width, height };
  // Fades out over the last 0.3 of its life. For a flat bubble the second factor also fades it in,
  // reaching 1 at an age of about 0.33; for other shapes it is 1.
  const alpha = Math.min(1, (life - age) / 0.3) * Math.min(1, 1.2 * settling);
  const textAt = { x: left + padX, y: top + padY + band };
  return {
    style,
    age,
    seed,
    font,
    lines,
    lineHeight,
    box,
    textAt,
    alpha,
    tip: { x: row.x, y: row.y + drift },
  };
}

/** Scales the bubble about its tip while it is new. */
function pop(context: Context, { style: { shape }, age, tip }: PlacedBubble, s: number, time: number): void {
  if (shape === "flat") return;
  // Grows from 0.5 to 1.12 by an age of 0.16, then eases from about 1.1 back to 1, which it
  // reaches at 0.28.
  const scale = age < POP_S ? 0.5 + (0.62 * age) / POP_S : 1 + 0.8 * Math.max(0, 0.12 - (age - POP_S));
  const shake = shape === "burst" ? 2.5 * s * Math.sin(70 * time) * Math.max(0, 1 - age / 0.5) : 0;
  context.translate(tip.x + shake, tip.y);
  context.scale(scale, scale);
  context.translate(-tip.x, -tip.y);
}

function outlineWidth({ shape }: BubbleStyle, s: number): number {
  return (shape === "sign" ? 3.5 : 2.5) * s;
}

function drawTail(context: Context, { style, box, tip }: PlacedBubble, s: number): void {
  // The base stays under the box even if the tip lies beside it: for a box that begins at 8 and a
  // tip at -50, it is centred on 18 at s = 1.
  const x = clamp(tip.x, box.left + 10 * s, box.left + box.width - 10 * s);
  // Slightly above the lower edge, so that the body, painted later, covers the tail's base. The
  // path is left open there, so no edge is stroked across it.
  const y = box.top + box.height - 2;
  context.beginPath();
  context.moveTo(x - 8 * s, y);
  context.lineTo(tip.x, tip.y - 2 * s);
  context.lineTo(x + 8 * s, y);
  fillPath(context, style.bg);
  strokePath(context, style.edge, outlineWidth(style, s));
}

function drawBody(context: Context, bubble: PlacedBubble, s: number, time: number): void {
  const { style, box, seed, font, lines, lineHeight, textAt } = bubble;
  const isTerminal = style.shape === "terminal";
  const fill = () => fillPath(context, style.bg);
  bubbleShapePath(context, style.shape, box, { s, time, seed });
  if (isTerminal) withShadow(context, style.edge, 16 * s, 0, fill);
  else withShadow(context, "rgba(0, 0, 0, 0.5)", 10 * s, 3 * s, fill);
  strokePath(context, style.edge, outlineWidth(style, s));
  // Must follow the stroke, because the band begins a path of its own and would replace the
  // outline.
  if (style.shape === "sign") drawHazardBand(context, box, s);

  // Only a shaky bubble's text trembles. Its x and y swing at different rates, and the row shifts
  // the phase so that the lines do not move as one block.
  const tremor = style.shape === "shaky" ? 0.9 * s : 0;
  for (const [row, line] of lines.entries()) {
    const x = textAt.x + tremor * Math.sin(40 * time + row + seed);
    const y = textAt.y + (row + 0.5) * lineHeight + 1 + tremor * Math.cos(37 * time + row);
    drawText(context, line, x, y, { font, color: style.fg });
    // Shown and hidden for 0.4 each in turn, after the last line only. The bar takes whatever fill
    // style is in force after drawText, as none is set here.
    const hasCursor = isTerminal && row === lines.length - 1 && Math.floor(2.5 * time) % 2 === 0;
    const cursorX = x + context.measureText(line).width + 3 * s;
    if (hasCursor) context.fillRect(cursorX, y - 0.35 * lineHeight, 8 * s, 0.7 * lineHeight);
  }
}

function drawHazardBand(context: Context, { left, top, width }: BubbleBox, s: number): void {
  const bottom = top + BAND_HEIGHT * s;
  context.fillStyle = "#E5383B";
  context.fillRect(left, top, width, BAND_HEIGHT * s);
  context.beginPath();
  // Each stripe leans 6 * s to the right and is 4 * s wide. The loop ends before one would pass
  // the right edge: a width of 100 at s = 1 gets 8 stripes, beginning at 0 to 84.
  for (let x = left; x + 10 * s <= left + width; x += 12 * s) {
    context.moveTo(x, bottom);
    context.lineTo(x + 6 * s, top);
    context.lineTo(x + 10 * s, top);
    context.lineTo(x + 4 * s, bottom);
  }
  fillPath(context, "#fff");
}
