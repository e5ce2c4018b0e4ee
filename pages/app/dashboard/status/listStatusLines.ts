import { isAccountLive } from "#model/config/accountMode";
import type { AppConfig } from "#model/config/appConfig";
import type { BackendInfo } from "#model/engine/backendInfo";
import type { CredentialStatus } from "#model/engine/credentials";
import { findIdleReason } from "#model/engine/idleReason";
import type { TradingStatus } from "#model/engine/tradingStatus";
import type { PageId } from "#ui/shell/pages/pageIds";

export interface StatusLine {
  label: string;
  tone: "good" | "warn" | "bad";
  /** The page on which it can be mended. */
  action?: { label: string; page: PageId };
}

export interface StatusSources {
  backend: BackendInfo;
  credentials: CredentialStatus | null;
  config: AppConfig;
  /** Null until the engine has said whether it trades. */
  tradingStatus: TradingStatus | null;
  /** The page already reports a problem above. */
  hasBanner: boolean;
}

const allGood: StatusLine = { label: "Everything looks good. Bot is online and watching.", tone: "good" };

/** What stands between the user and trading. A stopped engine has its own banner, and leaves the wallet's state unknown. */
export function listStatusLines(sources: StatusSources): StatusLine[] {
  const { backend, credentials, config, tradingStatus, hasBanner } = sources;
  const { status, lastError, configError } = backend;
  if (status === "restarting") {
    return [{ label: `Backend is ${status}${lastError ? ` — ${lastError}` : ""}`, tone: "bad" }];
  }
  if (status !== "running" || !credentials) return [];

  const lines: StatusLine[] = [];
  if (credentials.hasWalletKey && !backend.authOk) {
    lines.push({
      label: "Saved wallet could not connect to Polymarket",
      tone: "bad",
      action: { label: "Re-test", page: "api" },
    });
  }
  if (!credentials.hasWalletKey) lines.push(describeMissingWallet(config));
  if (credentials.hasWalletKey && !config.enableTrading) {
    lines.push({ label: "The main engine is paused — switch it on from its own page", tone: "warn" });
  }
  // Else the diagnosis below says why.
  const canOrder =
    tradingStatus?.main.every(({ state }) => state !== "blocked") &&
    findIdleReason("main", config, null) === null;
  return lines.length > 0 || hasBanner || configError || !canOrder ? lines : [allGood];
}

function describeMissingWallet(config: AppConfig): StatusLine {
  const action = { label: "Connect Wallet", page: "api" } as const;
  if (!isAccountLive(config))
    return { label: "Paper: no wallet needed. Connect one before you go live.", tone: "warn", action };
  // Perps orders with a key of its own.
  const who = config.perpsEnabled ? "only Perps" : "nothing";
  return { label: `Live, but no wallet is connected — ${who} can trade until one is`, tone: "bad", action };
}
