/*
 * Checks the geometry of `placeLens` with one small lens on a 200 by 100 surface, in fractions and
 * in pixels.
 */
import { expect, it } from "vitest";
import { type Lens, type LensSurface, placeLens } from "./placeLens";

const lens: Lens = {
  x: 0,
  y: 0.5,
  halfWidth: 20,
  halfHeight: 10,
  radius: 10,
  depth: 0.2,
  scaleX: 0.1,
  scaleY: 0.1,
  edgeBias: 0,
};
const surface: LensSurface = { width: 200, height: 100, dispersion: 0, usesPixels: false, density: 1 };

it("works in fractions of the surface, half outside if need be", () => {
  // Centre 0 minus half-width 20 starts the box at -20; an `edgeBias` of 1 then trims each side,
  // 40 to 38.
  expect(placeLens({ ...lens, edgeBias: 1 }, surface)).toMatchObject({
    box: { x: -20, y: 40, width: 40, height: 20 },
    lensRegion: { x: -19 / 200, y: expect.closeTo(0.41), width: 38 / 200, height: 0.18 },
    displacement: 0.1,
  });
});

it("keeps a lens over a picture inside it, in px of the filter", () => {
  const placement = placeLens(lens, { ...surface, usesPixels: true, density: 2, pictureMargin: 30 });
  // The centre is clamped from 0 to 20.
  expect(placement.box.x).toBe(0);
  // Margin first, then density: (40 + 30) * 2 = 140.
  expect(placement.lensRegion).toEqual({ x: 60, y: 140, width: 80, height: 40 });
  expect(placement.displacement).toBeCloseTo(2 * 0.1 * Math.sqrt((200 ** 2 + 100 ** 2) / 2), 6);
});

it("never moves the picture by more than a share of the lens", () => {
  const strong = { ...lens, scaleX: 5 };
  // The cap is 0.6 of the longer side, 40.
  expect(placeLens(strong, { ...surface, usesPixels: true }).displacement).toBeCloseTo(24, 6);
});
