import type { Clock } from "./scheduler";

/** Longer pauses than this overflow the timer and would fire at once. */
const LONGEST_PAUSE_MS = 2 ** 31 - 1;

/** Real time, or real time moved so that it begins at `startAt`. */
export function createSystemClock(startAt?: number): Clock {
  const shiftMs = startAt === undefined ? 0 : startAt - Date.now();
  let timer: NodeJS.Timeout | undefined;
  const now = () => Date.now() + shiftMs;
  return {
    now,
    callAt(at, wake) {
      clearTimeout(timer);
      timer = setTimeout(wake, Math.min(Math.max(0, at - now()), LONGEST_PAUSE_MS));
    },
  };
}
