/*
 * Compares pairs of button texts: 13.2 may rise to 14.52, so 14.5 passes and 14.6 fails, while
 * null counts as a word, not a figure.
 */
import { expect, it } from "vitest";
import { saysTheSame } from "./saysTheSame";

it.each([
  ["Sell 20 13.2", "Sell 20 14.5", true],
  ["Sell 20 13.2", "Sell 22 11.9", true],
  ["Sell 20 13.2", "Sell 20 14.6", false],
  ["Sell 20 13.2", "Sell 50 33", false],
  ["Sell 1,200 1", "Sell 1,100 1.1", true],
  ["Sell 1,200 1", "Sell 1 1", false],
  ["Confirm null", "Confirm 6.2", false],
  ["Disarm undefined", "Re-arm undefined", false],
])("%s, then %s: %s", (before, now, expected) => {
  expect(saysTheSame(before, now)).toBe(expected);
});
