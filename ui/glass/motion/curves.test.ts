/*
 * Checks the easing curve, including progress outside 0 to 1, and the diminishing overshoot of a
 * drag.
 */
import { expect, it } from "vitest";
import { cubicBezier } from "./cubicBezier";
import { rubberBand } from "./rubberBand";

it.each([
  [-1, 0],
  [0, 0],
  [0.1, 0.376],
  [0.5, 1.04],
  [0.9, 1.0035],
  [1, 1],
  [2, 1],
])("eases %d to %d with an overshoot", (progress, expected) => {
  expect(cubicBezier(0.34, 1.36, 0.42, 1)(progress)).toBeCloseTo(expected, 2);
});

it("solves a curve whose slope vanishes at its start", () => {
  // x(t) = t³ there, so that y(0.5) = (1 − (1 − t)³) at t = 0.5^(1/3).
  expect(cubicBezier(0, 1, 0, 1)(0.5)).toBeCloseTo(1 - (1 - 0.5 ** (1 / 3)) ** 3, 4);
});

it.each([
  [0, 0],
  [55.5, 9.7125],
  [111, 11.1],
  [1000, 11.1],
])("gives %d px of overshoot as %d px", (overshoot, expected) => {
  // Half the range gives 11.1 × (1 − 0.5³) = 9.7125. Beyond 111 px the pull is capped at 1, hence
  // 11.1 for 1000.
  expect(rubberBand(overshoot, 11.1, 111)).toBeCloseTo(expected, 6);
});
