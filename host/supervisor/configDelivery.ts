import { isAccountLive } from "#model/config/accountMode";
import type { AppConfig } from "#model/config/appConfig";
import { errorText } from "#model/values/errorText";
import type { BackendSupervisor } from "./backendSupervisor";
import type { ConfigStatus } from "./configGate";

/** The user is warned long before the request times out: the engine may be trading by the old settings. */
const SLOW_REPLY_MS = 3000;
const FIRST_RETRY_MS = 2000;
const MAX_RETRY_MS = 15_000;

/** Sends the configuration to each engine that starts, and again until it has taken the newest one. */
export class ConfigDelivery {
  readonly #engine: BackendSupervisor;
  readonly #getConfig: () => AppConfig;
  /** The one that the engine is in; null while it may be in either. A new engine does nothing real. */
  #mode: AppConfig["accountMode"] | null = "paper";
  /** The newest one that was sent. Engines take them in turn, so only its answer counts. */
  #unanswered: AppConfig | null = null;
  /** Goes with every configuration until one is taken. */
  #pruneAgentTokens = false;
  #waiting: (() => void)[] = [];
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

  status(): ConfigStatus {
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
    if (this.#unanswered !== this.#getConfig()) void this.#deliver(FIRST_RETRY_MS);
    await new Promise<void>((resolve) => this.#waiting.push(resolve));
  }

  async #deliver(retryMs: number): Promise<void> {
    clearTimeout(this.#retryTimer);
    const config = this.#getConfig();
    this.#unanswered = config;
    if (config.accountMode !== this.#mode) this.#mode = null;
    const params = { config, ...(this.#pruneAgentTokens && { pruneAgentTokens: true as const }) };
    const slowReplyTimer = setInterval(
      () => this.#unanswered && this.#report("No answer yet."),
      SLOW_REPLY_MS,
    );
    const error = await this.#engine.request("setConfig", params).then(() => null, errorText);
    clearInterval(slowReplyTimer);
    if (config !== this.#unanswered) return;

    this.#unanswered = null;
    if (error === null) {
      this.#mode = config.accountMode;
      this.#pruneAgentTokens = false;
      this.#report(undefined);
    } else {
      this.#report(error);
      this.#retryTimer = setTimeout(() => this.#deliver(Math.min(retryMs * 2, MAX_RETRY_MS)), retryMs);
    }
  }

  #report(configError: string | undefined): void {
    this.#engine.setConfigError(configError);
    for (const resolve of this.#waiting.splice(0)) resolve();
  }

  #forgetEngine(): void {
    this.#mode = "paper";
    this.#unanswered = null;
    clearTimeout(this.#retryTimer);
    this.#report(undefined);
  }
}
