/*
 * Decides after a crash when the engine is started again, and tells of it through the engine's
 * state. The record in #progress is carried from crash to crash: until it says gaveUp, a short
 * timer calls #startChild; once it does, the slow timer leads there instead. A stop cancels both
 * timers but keeps the record, while reset() also begins a new one.
 */
import type { EngineState } from "./engineState";
import {
  beginSlowRetry,
  initialRecovery,
  recoverFromCrash,
  restartDelayMs,
  SLOW_RETRY_INTERVAL_MS,
} from "./restartPolicy";

/** Brings a crashed engine back: soon at first and, when it keeps crashing, every few minutes. */
export class CrashRecovery {
  readonly #engine: EngineState;
  readonly #startChild: () => void;
  readonly #notifyCrashed: () => void;
  #progress = initialRecovery;
  #restartTimer: NodeJS.Timeout | undefined;
  #slowRetryTimer: NodeJS.Timeout | undefined;

  constructor(engine: EngineState, startChild: () => void, notifyCrashed: () => void) {
    this.#engine = engine;
    this.#startChild = startChild;
    this.#notifyCrashed = notifyCrashed;
  }

  state(): { gaveUp: boolean; retrying: boolean } {
    return { gaveUp: this.#progress.gaveUp, retrying: this.#slowRetryTimer !== undefined };
  }

  cancel(): void {
    clearTimeout(this.#restartTimer);
    clearTimeout(this.#slowRetryTimer);
    // clearTimeout leaves the handle in place, and state() reads retrying from it.
    this.#slowRetryTimer = undefined;
  }

  reset(): void {
    this.cancel();
    this.#progress = initialRecovery;
  }

  scheduleRestart(uptimeMs: number): void {
    // Taken from the record before this crash, so it tells whether an earlier one has already
    // notified the user.
    const { crashNotified } = this.#progress;
    this.#progress = recoverFromCrash(this.#progress, uptimeMs);
    if (!this.#progress.gaveUp) {
      this.#restartTimer = setTimeout(this.#startChild, restartDelayMs(this.#progress));
      return;
    }
    this.#reportGivingUp();
    if (!crashNotified) this.#notifyUser();
    this.#slowRetryTimer = setTimeout(() => this.#retrySlowly(), SLOW_RETRY_INTERVAL_MS);
    // Told again now that the timer is set: during the status from #reportGivingUp, state() still
    // had retrying as false.
    this.#engine.emitStatus();
  }

  #reportGivingUp(): void {
    const lastError =
      `backend crashed ${this.#progress.restartAttempts}× on startup; pausing fast restarts, ` +
      `will retry every ${SLOW_RETRY_INTERVAL_MS / 60_000}m. ${this.#engine.info.lastError ?? ""}`;
    this.#engine.emitStatus({ status: "crashed", lastError });
    this.#engine.log("ERROR", lastError);
  }

  #notifyUser(): void {
    try {
      this.#notifyCrashed();
    } catch {
      // A desktop without notifications must not cost the engine its next start.
    }
  }

  #retrySlowly(): void {
    // The timer has fired, so retrying is already false when the status below is told.
    this.#slowRetryTimer = undefined;
    this.#progress = beginSlowRetry(this.#progress);
    this.#engine.log(
      "INFO",
      `backend self-heal retry #${this.#progress.slowRetryCount} — attempting restart`,
    );
    this.#engine.emitStatus();
    this.#startChild();
  }
}
