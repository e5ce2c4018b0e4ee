/*
 * Checks painted textures by reading back the canvas calls that `stubCanvases` or `recordCanvas`
 * recorded, so no pixels are compared. Each painter runs first, and the test then looks up where
 * it moved or wrote.
 */
import { expect, test, vi } from "vitest";
import { recordCanvas } from "#ui/kit/canvas/testing/recordCanvas";
import { ROULETTE_LAYOUT } from "../plan/measures";
import { CARD_CELL_H, CARD_CELL_W, cardUv, makeCardAtlas } from "./cardAtlas";
import { LivePaintedTexture } from "./LivePaintedTexture";
import { paintSlotSymbol } from "./slotSymbols";
import { rouletteLayoutTexture } from "./tableTextures";
import { stubCanvases } from "./testing/stubCanvases";

test.each([
  { card: { rank: 1, suit: "S" }, painted: 0, uv: [0, 0.75, 1 / 14, 1] },
  { card: { rank: 13, suit: "C" }, painted: 51, uv: [12 / 14, 0, 13 / 14, 0.25] },
  { card: null, painted: 52, uv: [13 / 14, 0.75, 1, 1] },
] as const)("the atlas holds $card where its texture coordinates point", ({ card, painted, uv }) => {
  const canvases = stubCanvases();
  makeCardAtlas();
  const [left, , , top] = uv;
  expect(cardUv(card)).toEqual(uv);
  // Texture v runs up from the bottom while canvas y runs down, hence `1 - top`. The king of clubs
  // has left 12/14 and top 0.25, so it must be painted 12 cells across and 3 down.
  expect(canvases[0]?.argsOf("translate")[painted]).toEqual([
    expect.closeTo(left * 14 * CARD_CELL_W),
    expect.closeTo((1 - top) * 4 * CARD_CELL_H),
  ]);
});

test.each([
  { number: "3", column: 0, row: 0 },
  { number: "17", column: 5, row: 1 },
  { number: "34", column: 11, row: 2 },
])("the layout shows $number in column $column, row $row", ({ number, column, row }) => {
  const canvases = stubCanvases();
  rouletteLayoutTexture();
  const { gx, gy, gw, gh } = ROULETTE_LAYOUT;
  // Numbers are centered in a 12 by 3 grid, hence the added half cell: 17 sits 5.5 columns and 1.5
  // rows in.
  expect(canvases[0]?.argsOf("fillText")).toContainEqual([
    number,
    expect.closeTo(gx + ((column + 0.5) * gw) / 12),
    expect.closeTo(gy + ((row + 0.5) * gh) / 3),
  ]);
});

test("an unknown slot symbol draws nothing", () => {
  const { context, argsOf } = recordCanvas();
  paintSlotSymbol(context, "plum", 56);
  expect(["fill", "fillRect", "fillText", "stroke"].flatMap(argsOf)).toEqual([]);
  expect(argsOf("restore")).toHaveLength(argsOf("save").length);
});

test("a live texture repaints at its own rate, and a forced repaint restarts the count", () => {
  stubCanvases();
  const paint = vi.fn();
  const screen = new LivePaintedTexture(8, 8, 4, paint);
  const versionAtFirst = screen.tex.version;
  for (let frame = 1; frame <= 7; frame++) screen.update(0.125, frame, frame === 5);
  // Four paints a second at 0.125 s a frame means every second frame. The one at 0 comes from the
  // constructor. The forced paint at 5 restarts the interval, so the next falls at 7, not 6.
  expect(paint.mock.calls.map(([, , , time]) => time)).toEqual([0, 2, 4, 5, 7]);
  expect(screen.tex.version - versionAtFirst).toBe(4);
});
