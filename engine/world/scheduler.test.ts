import { expect, test } from "vitest";
import { createManualClock } from "../testing/manualClock";
import { Scheduler } from "./scheduler";

test("tasks run at their moments, and neither a failing nor a hasty one holds up the others", () => {
  const clock = createManualClock(1000);
  const failures: unknown[] = [];
  const runs: string[] = [];
  const scheduler = new Scheduler(clock, (error) => failures.push(error));
  const note = (name: string) => () => runs.push(`${name} ${clock.now()}`);

  scheduler.after(300, note("late"));
  scheduler.after(100, note("early"));
  scheduler.every(250, () => {
    note("steady")();
    throw new Error("once more");
  });
  let hasty = 0;
  scheduler.every(0, () => {
    hasty += 1;
  });
  scheduler.every(() => Number.NaN, note("lost"));

  clock.advance(600);
  expect(runs).toEqual(["early 1100", "steady 1250", "late 1300", "steady 1500"]);
  expect(failures).toHaveLength(2);
  expect(hasty).toBe(12);
  expect(clock.now()).toBe(1600);
});
