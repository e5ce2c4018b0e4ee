/*
 * Checks that rows scrolled past the first three keep their place when the list changes around
 * them.
 */
import { expect, it } from "vitest";
import { findRowShift } from "./findRowShift";

// With e at the top, the shifts of d to h sort to -4, 0, 0, 0, 1, and the middle one is 0.
it.each([
  ["two rows arrive", "XYabcdefgh", 2],
  ["a row above leaves", "acdefgh", -1],
  ["a row above moves to the top", "cabdefgh", 0],
  ["a row in view moves to the top", "eabcdfgh", 0],
  ["the first row in view moves to the top", "dabcefgh", 0],
  ["the list is replaced", "XYZ", 0],
])("follows the rows from the fourth on when %s", (_case, after, shift) => {
  expect(findRowShift([..."abcdefgh"], [...after], 3)).toBe(shift);
});
