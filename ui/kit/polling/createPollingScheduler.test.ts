/*
 * Runs the scheduler on fake timers and on a page whose visibility is a plain variable. Assigning
 * that variable tells the scheduler nothing, so a test has to call onVisibilityChange afterwards,
 * as a browser event would. Each test then advances the clock and counts the calls of the task.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { createPollingScheduler } from "./createPollingScheduler";

let isHidden = false;
const page = {
  startTimer: (tick: () => void, periodMs: number) => setInterval(tick, periodMs),
  stopTimer: (timer: ReturnType<typeof setInterval>) => clearInterval(timer),
  isHidden: () => isHidden,
};

beforeEach(() => {
  vi.useFakeTimers();
  isHidden = false;
});
afterEach(() => vi.useRealTimers());

it("never doubles a run, not even when the page returns during one", async () => {
  const endings: (() => void)[] = [];
  const task = vi.fn(() => new Promise<void>((resolve) => endings.push(resolve)));
  const scheduler = createPollingScheduler(task, 1000, page);
  scheduler.start();
  // Ticks fall at 1000 and 2000 ms, but the first run is still waiting for its promise, so the
  // second tick is skipped.
  await vi.advanceTimersByTimeAsync(2500);
  expect(task).toHaveBeenCalledTimes(1);

  for (const hidden of [true, false]) {
    isHidden = hidden;
    scheduler.onVisibilityChange();
    expect(scheduler.isArmed()).toBe(!hidden);
  }
  // A run awaits once before it calls the task, so a second run would show up only after the
  // microtasks are flushed.
  await vi.advanceTimersByTimeAsync(0);
  expect(task).toHaveBeenCalledTimes(1);

  endings[0]?.();
  await vi.advanceTimersByTimeAsync(1000);
  expect(task).toHaveBeenCalledTimes(2);
});

it("goes on after a failure, and never again once stopped", async () => {
  // Throws before any promise exists; the scheduler has to catch that as well as a rejection.
  const task = vi.fn(() => {
    throw new Error("engine is down");
  });
  const scheduler = createPollingScheduler(task, 1000, page);
  scheduler.start();
  await vi.advanceTimersByTimeAsync(2000);
  expect(task).toHaveBeenCalledTimes(2);

  scheduler.stop();
  scheduler.runNow();
  scheduler.onVisibilityChange();
  scheduler.start();
  await vi.advanceTimersByTimeAsync(2000);
  expect(task).toHaveBeenCalledTimes(2);
  expect(scheduler.isArmed()).toBe(false);
});
