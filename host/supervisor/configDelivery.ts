import type { AppConfig } from "#model/config/appConfig";
import { errorText } from "#model/values/errorText";
import type { BackendSupervisor } from "./backendSupervisor";
import { startAwakeTimer } from "./startAwakeTimer";

/** From then on the bars don't say what trades: the engine may go by older settings. */
const LATE_REPLY_MS = 300;
/** The user is warned long before the request times out: the engine may be trading by the old settings. */
const SLOW_REPLY_MS = 3000;
/** From then on an attempt counts as failed. The engine may take it all the same, so its answer is still awaited. */
const LOST_REPLY_MS = 30_000;
const FIRST_RETRY_MS = 2000;
const MAX_RETRY_MS = 15_000;
const RESTARTING_TEXT = "It is still ending, and takes no settings any more.";

/** Sends the configuration to each engine that starts, and again until it has taken the newest one. */
export class ConfigDelivery {
  readonly #engine: BackendSupervisor;
  readonly #getConfig: () => AppConfig;
  #lastAttempt = 0;
  #lastTakenAttempt = 0;
  /** The account mode that the running engine is in; null while it may be in either. */
  #takenMode: AppConfig["accountMode"] | null = null;
  /** By attempt, what the engine may take at any moment, also after a newer one. */
  readonly #modesOnTheirWay = new Map<number, AppConfig["accountMode"]>();
  #failures = 0;
  /** Ends with the last attempt. */
  #newest = Promise.resolve();
  /** Goes with every attempt until one is taken. */
  #pruneAgentTokens = false;
  #lateReplyTimer: NodeJS.Timeout | undefined;
  #slowReplyTimer: NodeJS.Timeout | undefined;
  #retryTimer: NodeJS.Timeout | undefined;

  constructor(engine: BackendSupervisor, getConfig: () => AppConfig) {
    this.#engine = engine;
    this.#getConfig = getConfig;
    let wasRunning = false;
    engine.onStatusChange(({ status }) => {
      const isRunning = status === "running";
      if (isRunning === wasRunning) return;
      wasRunning = isRunning;
      if (isRunning) void this.send();
      else this.#cancel();
    });
  }

  /** Ends once the engine has taken the change or refused the newest one, or its info says that it is slow. Never fails. */
  async send({ pruneAgentTokens = false } = {}): Promise<void> {
    this.#pruneAgentTokens ||= pruneAgentTokens;
    if (!this.#engine.isRunning()) return this.#reportEnding();
    this.#failures = 0;
    await new Promise<void>((resolve) => {
      const attempt = this.#attempt();
      const patience = setTimeout(resolve, SLOW_REPLY_MS);
      void attempt.then(() => {
        clearTimeout(patience);
        resolve();
      });
    });
  }

  /** Before any page shows a new account mode, so that none takes the engine to be in it already. */
  announceMode({ accountMode }: AppConfig): void {
    if (accountMode === this.#takenMode) return;
    // Also when the user goes back at once: the engine may still take what was sent in between.
    this.#takenMode = null;
    this.#engine.reportConfig({ isModePending: true });
  }

  isOnItsWay(): boolean {
    if (!this.#engine.isRunning()) return false;
    return this.#lastAttempt !== this.#lastTakenAttempt || this.#engine.info().isModePending === true;
  }

  /** Only one that is restarted can still act; the next one gets the settings first. */
  #reportEnding(): void {
    this.#engine.reportConfig({ configError: RESTARTING_TEXT });
  }

  #cancel(): void {
    // All have to hear of the engine's status before they hear more of it.
    if (this.#lastAttempt !== this.#lastTakenAttempt) queueMicrotask(() => this.#reportEnding());
    this.#lastAttempt += 1;
    this.#newest = Promise.resolve();
    this.#lastTakenAttempt = 0;
    this.#takenMode = null;
    this.#modesOnTheirWay.clear();
    this.#clearTimers();
  }

  #attempt(): Promise<void> {
    this.#newest = this.#deliver();
    return this.#newest;
  }

  async #deliver(): Promise<void> {
    const attempt = ++this.#lastAttempt;
    clearTimeout(this.#retryTimer);
    this.#lateReplyTimer ??= setTimeout(
      () => this.#engine.reportConfig({ isConfigOnItsWay: true }),
      LATE_REPLY_MS,
    );
    this.#slowReplyTimer ??= setTimeout(
      () => this.#engine.reportConfig({ configError: "No answer yet." }),
      SLOW_REPLY_MS,
    );
    const config = this.#getConfig();
    this.announceMode(config);
    this.#modesOnTheirWay.set(attempt, config.accountMode);
    const stopWaiting = startAwakeTimer(LOST_REPLY_MS, () =>
      this.#handleFailure(attempt, new Error(`RPC setConfig timed out after ${LOST_REPLY_MS}ms`)),
    );
    try {
      await this.#engine.request(
        "setConfig",
        this.#pruneAgentTokens ? { config, pruneAgentTokens: true } : { config },
        Number.POSITIVE_INFINITY,
      );
    } catch (error) {
      this.#handleFailure(attempt, error);
      // A newer attempt brings the same change: only its outcome tells whether the engine has that.
      return attempt === this.#lastAttempt ? undefined : this.#newest;
    } finally {
      stopWaiting();
    }
    this.#modesOnTheirWay.delete(attempt);
    // An older configuration that is taken after a newer one has replaced it.
    if (attempt < this.#lastTakenAttempt) {
      this.#takenMode = config.accountMode;
      return this.send();
    }
    if (attempt === this.#lastAttempt) this.#handleSuccess(config);
  }

  #handleSuccess({ accountMode }: AppConfig): void {
    this.#clearTimers();
    this.#takenMode = accountMode;
    this.#lastTakenAttempt = this.#lastAttempt;
    this.#pruneAgentTokens = false;
    this.#engine.reportConfig({
      configError: undefined,
      isConfigOnItsWay: undefined,
      ...this.#endedModeChange(),
    });
  }

  #handleFailure(attempt: number, error: unknown): void {
    this.#modesOnTheirWay.delete(attempt);
    this.#engine.reportConfig(this.#endedModeChange());
    if (attempt !== this.#lastAttempt) return;
    this.#clearTimers();
    this.#engine.reportConfig({ configError: errorText(error) });
    const delayMs = Math.min(FIRST_RETRY_MS * 2 ** this.#failures++, MAX_RETRY_MS);
    this.#retryTimer = setTimeout(() => void this.#attempt(), delayMs);
  }

  /** Says so once the engine has taken the newest mode, and no other one is on its way to it. */
  #endedModeChange(): { isModePending?: undefined } {
    const mode = this.#takenMode;
    const hasEnded = mode !== null && [...this.#modesOnTheirWay.values()].every((other) => other === mode);
    return hasEnded ? { isModePending: undefined } : {};
  }

  #clearTimers(): void {
    for (const timer of [this.#lateReplyTimer, this.#slowReplyTimer, this.#retryTimer]) clearTimeout(timer);
    this.#lateReplyTimer = undefined;
    this.#slowReplyTimer = undefined;
  }
}
