/*
 * Steps a `DeskActor` through simulated time and checks its mood, look, habits and pose. Desk
 * number 0 and a random source that returns 0 make the habits predictable: the first puff is due
 * after 3 s, the first sip after 6 s, and later pauses are the shortest.
 */
import { expect, test } from "vitest";
import { makeCallEvent } from "../testing/fixtures";
import { DeskActor } from "./DeskActor";

const STEP_S = 0.05;
const newActor = () => new DeskActor(0, () => 0);

/** Returns how often it breathed out. */
function run(actor: DeskActor, seconds: number): number {
  return Array.from({ length: Math.round(seconds / STEP_S) }, () => actor.update(STEP_S)).filter(Boolean)
    .length;
}

test.each([
  [{ call: "connect", tool: null }, "cheer", 0],
  [{ tool: "place_order" }, "cheer", 0],
  [{ tool: "place_order", outcome: "refused" }, "refused", 0],
  [{ tool: "place_order", outcome: "error" }, "read", 0],
  [{ tool: "preview_order" }, "type", 0],
  [{ tool: "record_forecast" }, "type", 1],
  [{ tool: "get_order_book" }, "read", -1],
] as const)("%o makes it %s, looking %i", (fields, state, look) => {
  const actor = newActor();
  actor.react(makeCallEvent(fields));
  expect([actor.state, actor.look]).toEqual([state, look]);
});

test("a weaker mood only extends the running one, by half its time", () => {
  const actor = newActor();
  // Refused would end at 1 s. The read asks for half of its 4 s, which moves the end to 2 s,
  // between the two checks.
  actor.act("refused", 1);
  actor.act("read", 4);
  run(actor, 1.9);
  expect(actor.state).toBe("refused");
  run(actor, 0.2);
  expect(actor.state).toBe("idle");
});

test("a cheer throws the arm up, but not again during the same cheer", () => {
  const actor = newActor();
  const isArmUpAfterCheer = (secondsBefore: number) => {
    run(actor, secondsBefore);
    actor.act("cheer");
    run(actor, 1);
    return actor.pose.rightLift < -2.5;
  };
  // The second cheer comes 2 s into the first, so its age runs on to 3 s, past the raised arm.
  // After ten more seconds a new cheer begins.
  expect([0, 1, 10].map(isArmUpAfterCheer)).toEqual([true, false, true]);
});

test("idle, it smokes and sips; work cuts a sip short; asleep, it does neither and no call wakes it", () => {
  const actor = newActor();
  expect([run(actor, 7), actor.isSipping]).toEqual([1, true]);
  actor.act("type");
  run(actor, STEP_S);
  expect([actor.isSipping, actor.busy]).toEqual([false, true]);

  actor.asleep = true;
  actor.act("cheer", 100);
  expect([run(actor, 60), actor.isSipping, actor.busy]).toEqual([0, false, false]);
  expect(actor.pose.headX).toBeCloseTo(0.62);
});
