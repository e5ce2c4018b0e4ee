import { createPollingScheduler, type PollingHost } from "./createPollingScheduler";

const page: PollingHost<ReturnType<typeof setInterval>> = {
  startTimer: (tick, periodMs) => setInterval(tick, periodMs),
  stopTimer: (timer) => clearInterval(timer),
  isHidden: () => document.visibilityState === "hidden",
};

/** Repeats a task while the page can be seen, until the returned function is called. */
export function pollWhileVisible(task: () => unknown, periodMs: number): () => void {
  const scheduler = createPollingScheduler(task, periodMs, page);
  document.addEventListener("visibilitychange", scheduler.onVisibilityChange);
  scheduler.start();
  return () => {
    document.removeEventListener("visibilitychange", scheduler.onVisibilityChange);
    scheduler.stop();
  };
}
