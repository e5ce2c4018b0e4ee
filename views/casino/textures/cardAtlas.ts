/*
 * Paints the playing cards and their back into one texture and tells where a given card lies in
 * it. Painting and lookup both take their grid position from cellOf, so a change of layout there
 * reaches both. The painters work in pixels from a cell's top left corner, while cardUv answers in
 * fractions of the whole atlas.
 */
import type { CanvasTexture } from "three";
import { diamond, fillDisc, fillPolygon, framePath, strokeLine } from "#ui/kit/canvas/shapes";
import { centreText } from "#ui/kit/canvas/text";
import { FONT_DISPLAY, fontSpec } from "../../kit/hud/fonts";
import { makePaintedTexture } from "../../kit/stage/paintedTexture";
import { type PlayingCard, SUITS, type Suit } from "../games/blackjack/cards";

export const CARD_CELL_W = 96;
export const CARD_CELL_H = 134;
const CARD_SUIT_ROWS = { S: 0, H: 1, D: 2, C: 3 } as const satisfies Record<Suit, number>;
const SUIT_SYMBOLS = { S: "♠", H: "♥", D: "♦", C: "♣" } as const satisfies Record<Suit, string>;

const ATLAS = { columns: 14, rows: 4 };
/**
 * Ranks 1 to 13 fill columns 0 to 12, which leaves the fourteenth column free for the back.
 */
const BACK_CELL = { column: 13, row: 0 };
/**
 * Ranks missing here are written as numbers, so 10 gives "10".
 */
const RANK_LETTERS: Partial<Record<number, string>> = { 1: "A", 11: "J", 12: "Q", 13: "K" };
const SUIT_INKS = { S: "#111827", H: "#C81E1E", D: "#C81E1E", C: "#111827" } satisfies Record<Suit, string>;
const BACK = { ground: "#7f1d1d", gold: "#F2C66D", frameInset: 8, hatchStep: 10 };

function rankLetter(rank: number): string {
  return RANK_LETTERS[rank] ?? String(rank);
}

/** Where a card lies in the atlas, in texture coordinates. No card means the back. */
export function cardUv(card: PlayingCard | null): [left: number, bottom: number, right: number, top: number] {
  const { column, row } = cellOf(card);
  const { columns, rows } = ATLAS;
  // Rows count down from the top but v counts up from the bottom, hence the subtraction. The queen
  // of hearts is column 11, row 1: left 11/14, bottom 0.5, right 12/14, top 0.75.
  return [column / columns, 1 - (row + 1) / rows, (column + 1) / columns, 1 - row / rows];
}

export function makeCardAtlas(): CanvasTexture {
  const [w, h] = [CARD_CELL_W, CARD_CELL_H];
  return makePaintedTexture(ATLAS.columns * w, ATLAS.rows * h, (context) => {
    for (const suit of SUITS) {
      for (let rank = 1; rank <= 13; rank++) {
        const { column, row } = cellOf({ rank, suit });
        paintCardFace(context, column * w, row * h, w, h, { rank, suit });
      }
    }
    paintCardBack(context, BACK_CELL.column * w, BACK_CELL.row * h, w, h);
  });
}

function paintCardFace(
  context: CanvasRenderingContext2D,
  x: number,
  y: number,
  w: number,
  h: number,
  { rank, suit }: PlayingCard,
): void {
  context.save();
  context.translate(x, y);
  framePath(context, w, h, 2, 0.09 * w);
  Object.assign(context, { fillStyle: "#fbf8f1", strokeStyle: "rgba(0, 0, 0, 0.25)", lineWidth: 1.5 });
  context.fill();
  context.stroke();

  Object.assign(context, { fillStyle: SUIT_INKS[suit], textAlign: "left", textBaseline: "top" });
  context.font = fontSpec(800, 0.2 * h, FONT_DISPLAY);
  context.fillText(rankLetter(rank), 0.1 * w, 0.05 * h);
  context.font = fontSpec(400, 0.17 * h, "sans-serif");
  context.fillText(SUIT_SYMBOLS[suit], 0.1 * w, 0.25 * h);
  // Replaces the left and top alignment of the corner lettering, so that the large symbol sits
  // centred on its point.
  centreText(context);
  context.font = fontSpec(400, 0.42 * h, "sans-serif");
  context.fillText(SUIT_SYMBOLS[suit], 0.58 * w, 0.6 * h);
  context.restore();
}

function paintCardBack(context: CanvasRenderingContext2D, x: number, y: number, w: number, h: number): void {
  const { ground, gold, frameInset, hatchStep } = BACK;
  context.save();
  context.translate(x, y);
  Object.assign(context, { fillStyle: ground, strokeStyle: gold, lineWidth: 2 });
  framePath(context, w, h, 2, 0.09 * w);
  context.fill();
  framePath(context, w, h, frameInset, 0.06 * w);
  context.stroke();

  context.save();
  // The inner frame is still the current path, so the hatching is confined to it. Clipping has to
  // come before strokeLine starts paths of its own.
  context.clip();
  Object.assign(context, { lineWidth: 1, globalAlpha: 0.45 });
  const drop = h - 2 * frameInset;
  // The lines slant at 45 degrees, moving left by as much as they drop, here 134 - 16 = 118.
  // Starts therefore run on past the right edge, up to 208. That last line ends at x = 90, so the
  // lower right corner is hatched too.
  for (let start = frameInset; start < w + drop; start += hatchStep) {
    strokeLine(context, [
      [start, frameInset],
      [start - drop, frameInset + drop],
    ]);
  }
  // Ends the clip, the faint alpha and the thin line, so the diamond gets the solid gold outline
  // set before.
  context.restore();

  fillPolygon(context, diamond(w / 2, h / 2, 0.2 * w, 0.26 * w), ground);
  context.stroke();
  fillDisc(context, w / 2, h / 2, 0.064 * w, gold);
  context.restore();
}

function cellOf(card: PlayingCard | null): { column: number; row: number } {
  return card ? { column: card.rank - 1, row: CARD_SUIT_ROWS[card.suit] } : BACK_CELL;
}
