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
  const bankrollUsd = config.startBankrollUsd || world.ledger.account("wallet").totals().depositedUsd;
  const limitUsd = config.crypto15mLifetimeLossLimitUsd || config.crypto15mLifetimeLossLimitPct * bankrollUsd;
  return limitUsd > 0 && -book.lifetimePnlUsd() >= limitUsd ? "lifetime loss limit reached" : null;
}
