/*
 * Keeps time for tests as a plain number that only `advance` moves, with room for a single booked
 * wake-up.
 */
import type { Clock } from "../world/scheduler";

interface ManualClock extends Clock {
  /** Lets time pass; whatever falls due runs at its own moment. */
  advance(ms: number): void;
}

export function createManualClock(startAt: number): ManualClock {
  let now = startAt;
  let due: { at: number; wake: () => void } | null = null;
  return {
    now: () => now,
    callAt(at, wake) {
      due = { at, wake };
    },
    advance(ms) {
      const end = now + ms;
      while (due && due.at <= end) {
        const { at, wake } = due;
        // Emptied before the call, because `wake` may book the next moment through `callAt`.
        due = null;
        now = Math.max(now, at);
        wake();
      }
      now = end;
    },
  };
}
