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
  const placed = wanted.map((box) => stack.place({}, box, 2));
  expect(placed.filter((box, index) => overlapsAny(box, placed.slice(0, index)))).toEqual([]);
  expect(placed.at(-1)).toEqual(wanted.at(-1));
});
