import { createPollingScheduler, type PollingHost } from "./createPollingScheduler";
import { onWake } from "./onWake";

const page: PollingHost<ReturnType<typeof setInterval>> = {
  startTimer: (tick, periodMs) => setInterval(tick, periodMs),
  stopTimer: (timer) => clearInterval(timer),
  isHidden: () => document.visibilityState === "hidden",
};

/** Repeats a task while the page can be seen, and once when the computer wakes, until the returned function is called. */
export function pollWhileVisible(task: () => unknown, periodMs: number): () => void {
  const scheduler = createPollingScheduler(task, periodMs, page);
  document.addEventListener("visibilitychange", scheduler.onVisibilityChange);
  // What was read before the sleep would else stand there as current until the next period ends.
  const stopWaking = onWake(() => scheduler.isArmed() && scheduler.runNow());
  scheduler.start();
  return () => {
    stopWaking();
    document.removeEventListener("visibilitychange", scheduler.onVisibilityChange);
    scheduler.stop();
  };
}

/** For what must be up to date the moment that the window is seen again. */
export const pollAlways: typeof pollWhileVisible = (task, periodMs) => {
  const timer = setInterval(task, periodMs);
  return () => clearInterval(timer);
};
