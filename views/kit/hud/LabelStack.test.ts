/*
 * Checks that labels make room for one another within a frame and glide back over later ones.
 */
import { expect, test } from "vitest";
import { LabelStack } from "./LabelStack";
import { boxAround, overlapsAny } from "./screenBox";

test("crowded labels rise until none overlaps, and one that is clear stays", () => {
  const stack = new LabelStack();
  const wanted = [
    boxAround(0, 78, 100, 20),
    boxAround(20, 100, 100, 20),
    boxAround(40, 104, 100, 20),
    boxAround(300, 100, 100, 20),
  ];
  // The third label first rises 26 to clear the second, which brings it into the first, and ends
  // 48 up.
  const placed = wanted.map((box) => stack.place({}, box, 2));
  expect(placed.filter((box, index) => overlapsAny(box, placed.slice(0, index)))).toEqual([]);
  expect(placed.at(-1)).toEqual(wanted.at(-1));
});

test("a label that no longer has to give way sinks back step by step", () => {
  const stack = new LabelStack();
  const owner = {};
  const place = boxAround(0, 100, 100, 20);
  stack.place({}, place, 2);
  stack.place(owner, place, 2);
  const lifts = [0, 1, 2].map(() => {
    stack.beginFrame(0.05);
    return stack.sink(owner);
  });
  // Sorting must change nothing, so a lift that grew, or sank below 0, would fail. 22 is the
  // height plus the gap.
  expect([22, ...lifts, 0]).toEqual([22, ...lifts, 0].toSorted((a, b) => b - a));
  expect(lifts[0]).toBeGreaterThan(5);
  expect(lifts[2]).toBeLessThan(6);
});
