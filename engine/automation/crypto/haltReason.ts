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
  if (hasLostDay(world)) {
    return `today's loss has reached the daily loss limit of $${-config.crypto15mDailyLossLimit}, so it waits for midnight UTC`;
  }
  const { crypto15mLifetimeLossLimitUsd: usd, crypto15mLifetimeLossLimitPct: share } = config;
  const limit = { usd, share, bankrollUsd: readBankrollUsd(world) };
  return hasReachedLimit(world.part(createBetStore).lifetimePnlUsd(), limit)
    ? "lifetime loss limit reached"
    : null;
}

/** What open bets could still lose doesn't count: they only pause the engine. */
export function hasLostDay(world: World): boolean {
  const { accountMode, crypto15mDailyLossLimit: limitUsd } = world.config;
  const isReached = limitUsd < 0 && world.part(createBetStore).todayPnlUsd() <= limitUsd;
  return accountMode === "live" && world.part(createDailyStops).holds("crypto15mDailyLossLimit", isReached);
}
