/*
 * Checks how lens records are built from a list or from a single lens, and how a record becomes
 * fractions of the picture.
 */
import { expect, it } from "vitest";
import { describeLens, listLensRecords } from "./mediaLens";

it("lays each lens's optics over the common ones, and knows one lens without a list", () => {
  const records = listLensRecords([{ optics: { frost: 8 } }, {}], { frost: 2, strength: 0.1 }, { x: 0 });
  expect(records.map(({ optics }) => [optics.frost, optics.strength])).toEqual([
    [8, 0.1],
    [2, 0.1],
  ]);
  expect(listLensRecords([], undefined, { x: 0 })).toMatchObject([{ x: 0 }]);
});

it("places a lens from the picture's lower left corner, unbent until its map has loaded", () => {
  const [record] = listLensRecords(undefined, { strength: 0.1 }, { w: 100, h: 50, x: 0.5, y: 0.25 });
  if (!record) throw new Error("no lens");
  const map = {} as HTMLImageElement;
  // Scale 2 makes the lens 200 × 100 px. Its left edge is at (200 − 100) / 400 = 0.25, its lower
  // edge at 1 − (100 + 50) / 400 = 0.625. The radius defaults to half the shorter side: 25 × 2 /
  // 400 = 0.125.
  expect(describeLens({ ...record, scale: 2 }, 400, 400, map)).toMatchObject({
    originX: 0.25,
    originY: 0.625,
    sizeX: 0.5,
    sizeY: 0.25,
    scaleX: 0.1,
    scaleY: 0.1,
    cornerRadius: 0.125,
    dispMap: map,
  });
  expect(describeLens(record, 400, 400, undefined)).toMatchObject({ scaleX: 0, scaleY: 0 });
});
