import { expect, test } from "vitest";
import { boxAround, overlapsAny } from "../../kit/hud/screenBox";
import { measuringCanvas } from "../testing/fixtures";
import { deskBubbleBox, drawDeskBubble } from "./drawDeskBubble";
import { LabelStack } from "./LabelStack";

test.each([
  [0, 8, 22],
  [500, 439, 500],
  [1000, 870, 978],
])("a bubble over x %i begins at %i, with its tail at %i", (anchorX, left, tailX) => {
  const { context, argsOf } = measuringCanvas(10);
  const output = { context, width: 1000, height: 600, uiScale: 1 };
  const bubble = { text: "ten places", tone: "gold", age: 1 } as const;
  const box = deskBubbleBox(output, bubble.text, anchorX, 300);
  drawDeskBubble(output, bubble, box, anchorX);
  expect([box.x0, argsOf("lineTo")[0]]).toEqual([left, [tailX, 307]]);
});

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
