/*
 * Checks measureBend against hand-worked displacements, axis matrices and margins for one 300 by
 * 100 surface.
 */
import { expect, it } from "vitest";
import { mergeOptics } from "../optics/mergeOptics";
import { measureBend } from "./measureBend";

const shape = { width: 300, height: 100, radius: 10 };
/**
 * The root mean square of both sides, about 223.6 px, to which strengths are relative.
 */
const side = Math.sqrt((300 ** 2 + 100 ** 2) / 2);

// 10 px / 223.6 is 0.04472, which rounds to 89 steps of 1/2000, or 0.0445; the given strength of
// 0.1 is ignored.
it.each([
  ["a strength", { strength: 0.1 }, undefined, { displacement: 0.1 * side }],
  ["px, whatever the size", { strength: 0.1 }, 10, { displacement: 0.0445 * side }],
  [
    "two axes, the weaker one by a matrix",
    { scaleX: 0.08, scaleY: 0.04 },
    undefined,
    { displacement: 0.08 * side, axisMatrix: "1 0 0 0 0 0 0.5 0 0 0.25 0 0 1 0 0 0 0 0 1 0" },
  ],
])("bends by %s", (_case, optics, bendPx, expected) => {
  const bend = measureBend(shape, mergeOptics(optics), bendPx);
  expect(bend.displacement).toBeCloseTo(expected.displacement, 6);
  expect(bend.axisMatrix).toBe("axisMatrix" in expected ? expected.axisMatrix : undefined);
});

it("reaches beyond the surface, further when colors come apart", () => {
  const [plain, dispersed] = [0, 0.5].map(
    (dispersion) => measureBend(shape, mergeOptics({ strength: 0.2, dispersion })).margin,
  );
  // Half the displacement plus 28 px, with that half multiplied by 1.2 under dispersion.
  expect([plain, dispersed]).toEqual([Math.ceil(0.1 * side + 28), Math.ceil(0.12 * side + 28)]);
  expect(measureBend({ ...shape, width: 0 }, mergeOptics({}))).toEqual({ displacement: 0, margin: 0 });
});
