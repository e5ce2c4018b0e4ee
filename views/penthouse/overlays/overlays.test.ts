/*
 * Checks that a bubble stays inside the margins at both ends of the picture while its tail stays
 * off the corners.
 */
import { expect, test } from "vitest";
import { measuringCanvas } from "../testing/fixtures";
import { deskBubbleBox, drawDeskBubble } from "./drawDeskBubble";

// The bubble is 122 wide, so 500 - 61 = 439 and 1000 - 122 - 8 = 870; the last tail stops at 992 -
// 14 = 978.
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
