import { hasReachedLimit, readBankrollUsd } from "../../bot/lifetimeLimit";
import type { World } from "../../world/world";
import { createBetStore } from "./betStore";

/** Why a breaker keeps the engine from betting. They guard money, so they don't apply in Paper. */
export function findHaltReason(world: World): string | null {
  const { config } = world;
  if (config.accountMode !== "live") return null;
  const store = world.part(createBetStore);
  const dayLimitUsd = -config.crypto15mDailyLossLimit;
  if (dayLimitUsd > 0 && store.exposureUsd() - store.todayPnlUsd() >= dayLimitUsd) {
    return `today's result and the open bets have reached the daily loss limit of $${dayLimitUsd}`;
  }
  const { crypto15mLifetimeLossLimitUsd: usd, crypto15mLifetimeLossLimitPct: share } = config;
  const limit = { usd, share, bankrollUsd: readBankrollUsd(world) };
  return hasReachedLimit(store.lifetimePnlUsd(), limit) ? "lifetime loss limit reached" : null;
}
