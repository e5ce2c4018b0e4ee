import { hasReachedLimit, readBankrollUsd } from "../../bot/lifetimeLimit";
import type { World } from "../../world/world";
import { createBetBook } from "./betBook";

/** Why a breaker keeps the engine from betting. They guard money, so in Paper they leave it practising. */
export function findHaltReason(world: World): string | null {
  const { config } = world;
  if (config.accountMode !== "live") return null;
  const book = world.part(createBetBook);
  const dayLimitUsd = -config.crypto15mDailyLossLimit;
  if (dayLimitUsd > 0 && book.exposureUsd() - book.todayPnlUsd() >= dayLimitUsd) {
    return `today's result and the open bets have reached the daily loss limit of $${dayLimitUsd}`;
  }
  const { crypto15mLifetimeLossLimitUsd: usd, crypto15mLifetimeLossLimitPct: share } = config;
  const limit = { usd, share, bankrollUsd: readBankrollUsd(world) };
  return hasReachedLimit(book.lifetimePnlUsd(), limit) ? "lifetime loss limit reached" : null;
}
