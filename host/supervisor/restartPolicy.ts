/** An exit sooner than this after the start is a start-up crash. */
const STARTUP_CRASH_WINDOW_MS = 30_000;
const MAX_STARTUP_CRASHES = 5;
export const SLOW_RETRY_INTERVAL_MS = 5 * 60_000;
const RESTART_DELAY_STEP_MS = 2000;
const MAX_RESTART_DELAY_MS = 20_000;

/** How far the attempts to bring a crashing engine back have come. */
export interface Recovery {
  /** Start-up crashes in a row. */
  restartAttempts: number;
  /** Fast restarts have stopped; only the slow retry goes on. */
  gaveUp: boolean;
  /** The user was told of this series of crashes. */
  crashNotified: boolean;
  slowRetryCount: number;
}

export const initialRecovery: Recovery = {
  restartAttempts: 0,
  gaveUp: false,
  crashNotified: false,
  slowRetryCount: 0,
};

export function recoverFromCrash(recovery: Recovery, uptimeMs: number): Recovery {
  if (uptimeMs >= STARTUP_CRASH_WINDOW_MS) return initialRecovery;
  const restartAttempts = recovery.restartAttempts + 1;
  const gaveUp = restartAttempts >= MAX_STARTUP_CRASHES;
  return { ...recovery, restartAttempts, gaveUp, crashNotified: recovery.crashNotified || gaveUp };
}

/** The slow retry opens a new series of fast restarts. */
export function beginSlowRetry(recovery: Recovery): Recovery {
  return { ...recovery, restartAttempts: 0, gaveUp: false, slowRetryCount: recovery.slowRetryCount + 1 };
}

export function restartDelayMs({ restartAttempts }: Recovery): number {
  return Math.min(RESTART_DELAY_STEP_MS * restartAttempts, MAX_RESTART_DELAY_MS);
}
