/** The timers that a scheduler runs on, and whether the page is hidden. */
export interface PollingHost<Timer> {
  startTimer(tick: () => void, periodMs: number): Timer;
  stopTimer(timer: Timer): void;
  isHidden(): boolean;
}

export interface PollingScheduler {
  /** The first run comes one period later. */
  start(): void;
  /** To be called whenever `isHidden` may have changed. */
  onVisibilityChange(): void;
  runNow(): void;
  /** A stopped scheduler cannot be started again. */
  stop(): void;
  isArmed(): boolean;
}

/** Repeats a task while the page can be seen, and once at its return. Runs never overlap. */
export function createPollingScheduler<Timer>(
  task: () => unknown,
  periodMs: number,
  host: PollingHost<Timer>,
): PollingScheduler {
  let timer: Timer | null = null;
  let isRunning = false;
  let isStopped = false;

  async function run(): Promise<void> {
    if (isStopped || isRunning) return;
    isRunning = true;
    try {
      await null;
      await task();
    } catch {
      // The next run tries again.
    } finally {
      isRunning = false;
    }
  }

  function arm(): void {
    if (!isStopped && timer === null && !host.isHidden()) timer = host.startTimer(run, periodMs);
  }

  function disarm(): void {
    if (timer !== null) host.stopTimer(timer);
    timer = null;
  }

  return {
    start: arm,
    onVisibilityChange() {
      if (host.isHidden()) return disarm();
      if (timer !== null) return;
      arm();
      void run();
    },
    runNow: () => void run(),
    stop() {
      isStopped = true;
      disarm();
    },
    isArmed: () => timer !== null,
  };
}
