/*
 * Moves a clock by hand past planned tasks, so that the moments and counts of runs are exact.
 */
import { expect, test, vi } from "vitest";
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
  // NaN becomes a pause of 1000 ms, so this would first run at 2000, after the clock has stopped
  // at 1600.
  scheduler.every(() => Number.NaN, note("lost"));

  clock.advance(600);
  expect(runs).toEqual(["early 1100", "steady 1250", "late 1300", "steady 1500"]);
  expect(failures).toHaveLength(2);
  // A period of 0 is raised to 50 ms: 600 / 50 = 12.
  expect(hasty).toBe(12);
  expect(clock.now()).toBe(1600);
});

test("a clock that is set back by an hour holds nothing up", () => {
  const clock = createManualClock(10 * 3_600_000);
  let setBackMs = 0;
  const corrected = {
    now: () => clock.now() - setBackMs,
    // Plans are made in set-back time; the inner clock needs the shift added again.
    callAt: (at: number, wake: () => void) => clock.callAt(at + setBackMs, wake),
  };
  const run = vi.fn();
  const scheduler = new Scheduler(corrected, vi.fn());
  scheduler.every(1000, run);
  clock.advance(5500);
  setBackMs = 3_600_000;
  clock.advance(5000);
  // Five runs before the change, then four: the wake at 6 s only shifts the plan to 7 s.
  expect(run.mock.calls.length).toBeGreaterThanOrEqual(9);
});
