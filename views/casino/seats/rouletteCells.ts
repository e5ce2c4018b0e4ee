/*
 * Converts the pixel layout of the roulette felt into fields in hall metres, keyed by bet, and
 * finds the field under a point. The map is built once on loading, from the layout measures and
 * the table's anchor, so it won't follow a table that is moved later.
 */
import type { FloorPoint } from "../plan/floorPoint";
import { HALL_ANCHORS } from "../plan/furniture";
import { LAYOUT_ON_TABLE, ROULETTE_LAYOUT, ROULETTE_ZERO_WIDTH_PX } from "../plan/measures";

/** A field of the felt, in metres; (`x`, `z`) is its centre in the hall. */
export interface RouletteCell extends FloorPoint {
  /** Of the bet that it takes. */
  key: string;
  width: number;
  depth: number;
}

const { w, h, gx, gy, gw, gh, colW, dy, dh, ey, eh } = ROULETTE_LAYOUT;
const METRES_PER_PX = { x: LAYOUT_ON_TABLE.width / w, z: LAYOUT_ON_TABLE.depth / h };
const ROW_PX = gh / 3;

/**
 * The top row belongs to column 3 and holds n3, n6 up to n36; the bottom row holds n1 to n34. Each
 * row ends in its column bet.
 */
export const rouletteCells: ReadonlyMap<string, RouletteCell> = new Map(
  [
    cell("n0", gx - ROULETTE_ZERO_WIDTH_PX, gy, ROULETTE_ZERO_WIDTH_PX, gh),
    ...[3, 2, 1].flatMap((column, row) => [
      ...rowOfCells(
        Array.from({ length: 12 }, (_, place) => `n${3 * place + column}`),
        gy + row * ROW_PX,
        ROW_PX,
      ),
      cell(`c${column}`, gx + gw, gy + row * ROW_PX, colW, ROW_PX),
    ]),
    ...rowOfCells(["d1", "d2", "d3"], dy, dh),
    ...rowOfCells(["low", "even", "red", "black", "odd", "high"], ey, eh),
  ].map((field) => [field.key, field]),
);

export function rouletteCellAt({ x, z }: FloorPoint): RouletteCell | null {
  for (const field of rouletteCells.values()) {
    // Edges count as inside, so on a shared border the field that comes first in the map wins.
    if (Math.abs(x - field.x) <= field.width / 2 && Math.abs(z - field.z) <= field.depth / 2) return field;
  }
  return null;
}

function rowOfCells(keys: readonly string[], topPx: number, heightPx: number): RouletteCell[] {
  const widthPx = gw / keys.length;
  return keys.map((key, place) => cell(key, gx + place * widthPx, topPx, widthPx, heightPx));
}

/**
 * The anchor is the middle of the layout: a field as large as the whole layout would get an offset
 * of 0. Pixel y becomes z.
 */
function cell(key: string, leftPx: number, topPx: number, widthPx: number, heightPx: number): RouletteCell {
  return {
    key,
    x: HALL_ANCHORS.layout.x + (leftPx + (widthPx - w) / 2) * METRES_PER_PX.x,
    z: HALL_ANCHORS.layout.z + (topPx + (heightPx - h) / 2) * METRES_PER_PX.z,
    width: widthPx * METRES_PER_PX.x,
    depth: heightPx * METRES_PER_PX.z,
  };
}
