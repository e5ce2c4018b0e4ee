/*
 * Pins the wording of an age on both sides of each threshold.
 */
import { expect, it } from "vitest";
import { describeAge } from "./FreshnessDot";

// 89.6 still counts as seconds and rounds to 90; 90 is 1.5 minutes and rounds to 2.
it.each([
  [null, "age unknown"],
  [1.9, "live"],
  [2, "2s old"],
  [89.6, "90s old"],
  [90, "2m old"],
])("an age of %s s reads %s", (ageSec, text) => {
  expect(describeAge(ageSec)).toBe(text);
});
