import { isAccountLive } from "#model/config/accountMode";
import type { AppConfig } from "#model/config/appConfig";
import { errorText } from "#model/values/errorText";
import type { BackendSupervisor } from "./backendSupervisor";
import type { ConfigStanding } from "./configGate";
import { startAwakeTimer } from "./startAwakeTimer";

/** The user is warned long before an attempt is given up: the engine may be trading by the old settings. */
const SLOW_REPLY_MS = 3000;
const LOST_REPLY_MS = 30_000;
const FIRST_RETRY_MS = 2000;
const MAX_RETRY_MS = 15_000;

/**
 * Sends the configuration to each engine that starts, and again until it has taken the newest one. An engine may take
 * several in any order: once all are answered, the newest is sent again, alone.
 */
export class ConfigDelivery {
  readonly #engine: BackendSupervisor;
  readonly #getConfig: () => AppConfig;
  /** The one that the engine is in; null while it may be in either. A new engine does nothing real. */
  #mode: AppConfig["accountMode"] | null = "paper";
  /** The attempts that it has yet to answer; another set for each engine. */
  #onTheirWay = new Set<symbol>();
  /** Of the newest attempt. */
  #config: AppConfig | null = null;
  #wasAlone = true;
  #failures = 0;
  /** Goes with every attempt until one is taken. */
  #pruneAgentTokens = false;
  #waiting: (() => void)[] = [];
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
      else this.#forgetEngine();
    });
  }

  standing(): ConfigStanding {
    const config = this.#getConfig();
    return {
      isLive: isAccountLive(config),
      isModePending: this.#mode !== config.accountMode,
      isRefused: this.#engine.info().configError !== undefined,
    };
  }

  /** Ends once the engine has taken the newest configuration, or its info says why it hasn't. Never fails. */
  async send({ pruneAgentTokens = false } = {}): Promise<void> {
    this.#pruneAgentTokens ||= pruneAgentTokens;
    if (!this.#engine.isRunning()) return;
    this.#failures = 0;
    const isOnItsWay = this.#onTheirWay.size > 0 && this.#config === this.#getConfig();
    if (!isOnItsWay || pruneAgentTokens) void this.#deliver();
    await new Promise<void>((resolve) => this.#waiting.push(resolve));
  }

  async #deliver(): Promise<void> {
    clearTimeout(this.#retryTimer);
    const config = this.#getConfig();
    const onTheirWay = this.#onTheirWay;
    const attempt = Symbol();
    this.#config = config;
    this.#wasAlone = onTheirWay.size === 0;
    onTheirWay.add(attempt);
    if (config.accountMode !== this.#mode) this.#mode = null;
    if (this.#wasAlone) this.#watchForAnswers();
    const stopWaiting = startAwakeTimer(LOST_REPLY_MS, () => {
      onTheirWay.delete(attempt);
      if (onTheirWay.size === 0) void this.#deliver();
    });
    const params = { config, ...(this.#pruneAgentTokens && { pruneAgentTokens: true as const }) };
    const error = await this.#engine
      .request("setConfig", params, Number.POSITIVE_INFINITY)
      .then(() => null, errorText);
    stopWaiting();
    if (onTheirWay !== this.#onTheirWay) return;

    if (!onTheirWay.delete(attempt)) {
      // It was given up, but taken after all.
      this.#mode = null;
      this.#wasAlone = false;
    }
    this.#watchForAnswers();
    if (onTheirWay.size > 0) return;
    if (!this.#wasAlone) void this.#deliver();
    else if (error !== null) this.#retryLater(error);
    else {
      this.#mode = config.accountMode;
      this.#pruneAgentTokens = false;
      this.#report(undefined);
    }
  }

  #retryLater(error: string): void {
    this.#report(error);
    const delayMs = Math.min(FIRST_RETRY_MS * 2 ** this.#failures++, MAX_RETRY_MS);
    this.#retryTimer = setTimeout(() => void this.#deliver(), delayMs);
  }

  #watchForAnswers(): void {
    clearInterval(this.#slowReplyTimer);
    if (this.#onTheirWay.size === 0) return;
    this.#slowReplyTimer = setInterval(() => this.#report("No answer yet."), SLOW_REPLY_MS);
  }

  #report(configError: string | undefined): void {
    this.#engine.setConfigError(configError);
    this.#endWaiting();
  }

  #endWaiting(): void {
    for (const resolve of this.#waiting.splice(0)) resolve();
  }

  #forgetEngine(): void {
    this.#mode = "paper";
    this.#onTheirWay = new Set();
    this.#watchForAnswers();
    clearTimeout(this.#retryTimer);
    this.#endWaiting();
  }
}
