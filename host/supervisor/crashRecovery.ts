import type { EngineNews } from "./engineNews";
import {
  beginSlowRetry,
  recoverFromCrash,
  restartDelayMs,
  SLOW_RETRY_INTERVAL_MS,
  untroubled,
} from "./restartPolicy";

/** Brings a crashed engine back: soon at first and, when it keeps crashing, every few minutes. */
export class CrashRecovery {
  private progress = untroubled;
  private restartTimer: NodeJS.Timeout | undefined;
  private slowRetryTimer: NodeJS.Timeout | undefined;

  constructor(
    private readonly news: EngineNews,
    private readonly startChild: () => void,
    private readonly notifyCrashed: () => void,
  ) {}

  state(): { gaveUp: boolean; retrying: boolean } {
    return { gaveUp: this.progress.gaveUp, retrying: this.slowRetryTimer !== undefined };
  }

  cancel(): void {
    clearTimeout(this.restartTimer);
    clearTimeout(this.slowRetryTimer);
    this.slowRetryTimer = undefined;
  }

  reset(): void {
    this.cancel();
    this.progress = untroubled;
  }

  scheduleRestart(uptimeMs: number): void {
    const { crashNotified } = this.progress;
    this.progress = recoverFromCrash(this.progress, uptimeMs);
    if (!this.progress.gaveUp) {
      this.restartTimer = setTimeout(this.startChild, restartDelayMs(this.progress));
      return;
    }
    this.reportGivingUp();
    if (!crashNotified) this.tellUser();
    this.slowRetryTimer = setTimeout(() => this.retrySlowly(), SLOW_RETRY_INTERVAL_MS);
    this.news.emitStatus();
  }

  private reportGivingUp(): void {
    const lastError =
      `backend crashed ${this.progress.restartAttempts}× on startup; pausing fast restarts, ` +
      `will retry every ${SLOW_RETRY_INTERVAL_MS / 60_000}m. ${this.news.info.lastError ?? ""}`;
    this.news.emitStatus({ status: "crashed", lastError });
    this.news.log("ERROR", lastError);
  }

  private tellUser(): void {
    try {
      this.notifyCrashed();
    } catch {
      // A desktop without notifications must not cost the engine its next start.
    }
  }

  private retrySlowly(): void {
    this.slowRetryTimer = undefined;
    this.progress = beginSlowRetry(this.progress);
    this.news.log("INFO", `backend self-heal retry #${this.progress.slowRetryCount} — attempting restart`);
    this.news.emitStatus();
    this.startChild();
  }
}
