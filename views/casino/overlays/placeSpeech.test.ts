/*
 * Runs `placeSpeech` with a real viewpoint and real bubbles over a faked stage and walk, and
 * checks the boxes that come out. Heads are given directly in pixels, so each case sets exactly
 * where bubbles would collide. Comparing each box with those before it covers every pair.
 */
import type { Vector3, Vector3Like } from "three";
import { expect, it } from "vitest";
import { recordCanvas } from "#ui/kit/canvas/testing/recordCanvas";
import { overlapsAny } from "../../kit/hud/screenBox";
import type { ScreenPoint, Stage } from "../../kit/stage/Stage";
import { FloorBubbles } from "../FloorBubbles";
import { bubbleBox } from "../hud/floorLabels";
import type { WalkMode } from "../walk/WalkMode";
import { placeSpeech } from "./placeSpeech";
import { Viewpoint } from "./Viewpoint";

const WIDTH = 1280;

/** The boxes of a line 400 pixels long over each of these heads, whose places are in pixels. */
function boxesOver(heads: [x: number, y: number][]) {
  const { context } = recordCanvas();
  // Gives every text the same width, so the overlaps don't depend on a font.
  context.measureText = () => ({ width: 400 }) as TextMetrics;
  const project = ({ x, y }: Vector3Like, into: ScreenPoint) => Object.assign(into, { x, y });
  const stage = { context, width: WIDTH, height: 720, uiScale: 1, project } as Stage;
  // Not walking, so `project` never asks for the camera that is missing here. Without a seat, no
  // bubble is dropped for being low.
  const walk = { isWalking: false, doors: { sameRoom: () => true }, seating: {} } as unknown as WalkMode;
  const speech = new FloorBubbles();
  for (const [x, y] of heads) {
    speech.say({ name: "", headWorld: (into: Vector3) => into.set(x, y, 0) }, "a long line", "neutral");
  }
  const placed = placeSpeech(new Viewpoint(stage, { zoom: 1 }, walk), speech.bubbles, walk, 0, 1);
  return placed.map((bubble) => bubbleBox(context, bubble, 1, WIDTH));
}

it("keeps wide bubbles apart, also when the picture's edge pushes one toward another", () => {
  // Centred on 10, a text 400 wide would start at -190. Pushed inside, it reaches at least 400,
  // while the one around 500 starts at 300 or before.
  const boxes = boxesOver([
    [10, 400],
    [500, 405],
    [800, 395],
  ]);
  expect(boxes.filter((box, index) => overlapsAny(box, boxes.slice(0, index)))).toEqual([]);
});

it("stacks the bubbles of a crowd at the picture's top edge downwards", () => {
  const boxes = boxesOver([600, 610, 620, 630].map((x) => [x, 60]));
  expect(boxes.filter((box, index) => overlapsAny(box, boxes.slice(0, index)))).toEqual([]);
  // No box may start above the picture, so the crowd can't be solved by stacking upwards.
  expect(boxes.filter(({ y0 }) => y0 < 0)).toEqual([]);
});
