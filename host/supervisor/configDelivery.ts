import type { AppConfig } from "#model/config/appConfig";
import { errorText } from "#model/values/errorText";
import type { BackendSupervisor } from "./backendSupervisor";

/** The user is warned long before the request times out: the engine may be trading by the old settings. */
const SLOW_REPLY_MS = 3000;
const FIRST_RETRY_MS = 2000;
const MAX_RETRY_MS = 15_000;

/** Sends the configuration to each engine that starts, and again until it has taken the newest one. */
export class ConfigDelivery {
  readonly #engine: BackendSupervisor;
  readonly #getConfig: () => AppConfig;
  #lastAttempt = 0;
  #lastTakenAttempt = 0;
  #failures = 0;
  /** Goes with every attempt until one is taken. */
  #pruneAgentTokens = false;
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

  /** Ends with the first attempt, or once that is known to be slow, and never fails. */
  async send({ pruneAgentTokens = false } = {}): Promise<void> {
    this.#pruneAgentTokens ||= pruneAgentTokens;
    if (!this.#engine.isRunning()) return;
    this.#failures = 0;
    await new Promise<void>((resolve) => {
      const patience = setTimeout(resolve, SLOW_REPLY_MS);
      void this.#attempt().then(() => {
        clearTimeout(patience);
        resolve();
      });
    });
  }

  #cancel(): void {
    this.#lastAttempt += 1;
    this.#clearTimers();
  }

  async #attempt(): Promise<void> {
    const attempt = ++this.#lastAttempt;
    clearTimeout(this.#retryTimer);
    this.#slowReplyTimer ??= setTimeout(() => this.#engine.setConfigError("No answer yet."), SLOW_REPLY_MS);
    const config = this.#getConfig();
    try {
      await this.#engine.request(
        "setConfig",
        this.#pruneAgentTokens ? { config, pruneAgentTokens: true } : { config },
      );
    } catch (error) {
      if (attempt === this.#lastAttempt) this.#handleFailure(error);
      return;
    }
    // An older configuration that is taken after a newer one has replaced it.
    if (attempt < this.#lastTakenAttempt) return this.send();
    if (attempt === this.#lastAttempt) this.#handleSuccess();
  }

  #handleSuccess(): void {
    this.#clearTimers();
    this.#lastTakenAttempt = this.#lastAttempt;
    this.#pruneAgentTokens = false;
    this.#engine.setConfigError(undefined);
  }

  #handleFailure(error: unknown): void {
    this.#clearTimers();
    this.#engine.setConfigError(errorText(error));
    const delayMs = Math.min(FIRST_RETRY_MS * 2 ** this.#failures++, MAX_RETRY_MS);
    this.#retryTimer = setTimeout(() => void this.#attempt(), delayMs);
  }

  #clearTimers(): void {
    clearTimeout(this.#slowReplyTimer);
    clearTimeout(this.#retryTimer);
    this.#slowReplyTimer = undefined;
  }
}
