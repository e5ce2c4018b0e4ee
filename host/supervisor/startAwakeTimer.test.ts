/*
 * Blocks the process to imitate a sleeping computer, then checks that the timer still waits for
 * its remaining time and that a canceled one never runs.
 */
import { setImmediate as nextRound } from "node:timers/promises";
import { expect, test, vi } from "vitest";
import { startAwakeTimer } from "./startAwakeTimer";

test("a sleep longer than its pause doesn't end it, but time awake does", async () => {
  const run = vi.fn();
  // Splits into steps of 1000 and 100 ms. The 1200 ms asleep use up only the first, so 100 ms
  // awake remain.
  startAwakeTimer(1100, run);
  sleepFor(1200);
  await nextRound();
  expect(run).not.toHaveBeenCalled();
  await vi.waitFor(() => expect(run).toHaveBeenCalledOnce());

  const canceled = vi.fn();
  startAwakeTimer(10, canceled)();
  await new Promise((resolve) => setTimeout(resolve, 20));
  expect(canceled).not.toHaveBeenCalled();
});

/** Stops this whole process, as a sleeping computer does. */
function sleepFor(ms: number): void {
  // The cell holds the expected 0 and nobody notifies it, so the wait blocks the thread for all of
  // `ms`.
  Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, ms);
}
