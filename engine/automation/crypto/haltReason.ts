import { createDailyStops } from "../../bot/dailyStops";
import { hasReachedLimit, readBankrollUsd } from "../../bot/lifetimeLimit";
import type { World } from "../../world/world";
import { createBetStore } from "./betStore";

/**
 * Why a breaker keeps the engine from betting: one that has tripped, or the stakes of the open bets. `betId` is that of
 * a bet on its way, whose own stake doesn't count.
 */
export function findHaltReason(world: World, betId?: number): string | null {
  const breaker = findBreaker(world);
  if (breaker || world.config.accountMode !== "live") return breaker;
  const store = world.part(createBetStore);
  const dayLimitUsd = -world.config.crypto15mDailyLossLimit;
  return dayLimitUsd > 0 && store.exposureUsd(betId) - store.todayPnlUsd() >= dayLimitUsd
    ? `today's result and the open bets together have reached the daily loss limit of $${dayLimitUsd}`
    : null;
}

/** Breakers guard money, so they don't apply in Paper. */
export function findBreaker(world: World): string | null {
  const { config } = world;
  if (config.accountMode !== "live") return null;
  const store = world.part(createBetStore);
  const dayLimitUsd = -config.crypto15mDailyLossLimit;
  const hasLostDay = dayLimitUsd > 0 && -store.todayPnlUsd() >= dayLimitUsd;
  if (world.part(createDailyStops).holds("crypto15mDailyLossLimit", hasLostDay)) {
    return `today's loss has reached the daily loss limit of $${dayLimitUsd}, so it waits for midnight UTC`;
  }
  const { crypto15mLifetimeLossLimitUsd: usd, crypto15mLifetimeLossLimitPct: share } = config;
  const limit = { usd, share, bankrollUsd: readBankrollUsd(world) };
  return hasReachedLimit(store.lifetimePnlUsd(), limit) ? "lifetime loss limit reached" : null;
}
