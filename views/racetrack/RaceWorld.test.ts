/*
 * Steps a real race and its 3D world together, without a renderer, and reads back which racers are
 * shown and how high the gate's dividers stand.
 */
import { Matrix4, Scene, Vector3 } from "three";
import { expect, onTestFinished, test, vi } from "vitest";
import { recordCanvas } from "#ui/kit/canvas/testing/recordCanvas";
import { makePosition } from "../kit/testing/fixtures";
import { GATE_X } from "./course/courseGeometry";
import { RaceWorld } from "./RaceWorld";
import { Race } from "./rules/Race";
import { positionEntry, Racer } from "./rules/Racer";

const STEP_S = 0.02;

/** All its racers run at 50¢, in the lane that lies on the gate's middle divider. */
function startWorld(fieldSize: number) {
  // The world paints its title sign while it is built, so a document with a recording canvas must
  // be in place before that.
  vi.stubGlobal("document", { createElement: () => ({ getContext: () => recordCanvas().context }) });
  onTestFinished(() => void vi.unstubAllGlobals());
  const race = new Race({ clock: { time: 0 }, random: () => 0.5, openedAtMs: 0, onEvent: () => {} });
  for (let id = 0; id < fieldSize; id++) {
    // Pushed straight into the race, so no snapshot or signal is needed to fill the field.
    race.racers.push(new Racer(positionEntry(makePosition(id, { avgFillPriceCents: 50 })), 0));
  }
  const world = new RaceWorld(new Scene(), race);
  const step = (followed: Racer | null = null) => {
    race.update(STEP_S);
    world.update(STEP_S, 0, followed);
  };
  return { race, world, step };
}

test("of a field larger than the herd, the followed, the newest and the finishing racers are shown", () => {
  const { race, world, step } = startWorld(60);
  for (const racer of race.racers) racer.enter("race");
  // The last three of 60 would be the first left out of a herd of 48 if list order alone decided.
  const [followed, sprinter, newest] = race.racers.slice(-3) as [Racer, Racer, Racer];
  sprinter.sprint();
  race.lastBreak = newest;
  step(followed);
  expect(world.shownRacers).toHaveLength(48);
  for (const racer of [followed, sprinter, newest]) expect(world.shownRacers.includes(racer)).toBe(true);
});

test("a divider stands for a break, folds up before a lapping racer reaches it, and sinks again", () => {
  const { race, world, step } = startWorld(1);
  const [{ pose }] = race.racers as [Racer];
  // A divider folds by scaling, so its height is the y scale in its instance matrix.
  const heightOf = (divider: number) =>
    new Vector3().setFromMatrixScale(world.course.gate.dividerMesh.getMatrixAt(divider, new Matrix4())).y;
  const runUntilAtGate = (distance: number) => {
    // Steps at least once, then goes on until the racer is on the gate's side of the oval, where z
    // isn't negative, and within 0.1 of the wanted x. A negative distance lies before the gate.
    do step();
    while (pose.z < 0 || Math.abs(pose.x - GATE_X - distance) > 0.1);
  };
  runUntilAtGate(0.5);
  expect(heightOf(4)).toBe(1);
  // Having just passed the gate, the racer must run nearly a whole lap to come up to it again.
  runUntilAtGate(-1.2);
  // Just the divider in its lane folds, down to 0.12, while both neighbors stay up.
  expect([3, 4, 5].map(heightOf)).toEqual([1, expect.closeTo(0.12), 1]);
  runUntilAtGate(4);
  expect(heightOf(4)).toBe(1);
});
