/*
 * Turns the account's trade list into figures for the day, measures how the price went after maker
 * fills, and decides whether a breaker stops quoting. The sums are computed afresh from the list
 * at each call. The daily loss breaker also goes through the shared daily stops, so calling
 * `findPerpsHalt` is more than a plain read.
 */
import type { Complete } from "#model/engine/maybe";
import type { PerpsToday } from "#model/engine/perps";
import { createDailyStops } from "../../bot/dailyStops";
import { sumUsd } from "../../money/dollars";
import { lastMidnight, MINUTE_MS } from "../../world/time";
import type { World } from "../../world/world";
import { createPerpsAccount } from "./perpsAccount";
import { findPerpsMarket } from "./perpsMarkets";
import { moveBps } from "./perpsPrices";
import type { PerpsTrade } from "./perpsTrade";

const MARKOUT_MS = MINUTE_MS;

export function sumTrades(trades: readonly PerpsTrade[]): Complete<PerpsToday> {
  const sum = (figure: (trade: PerpsTrade) => number) => sumUsd(trades, figure);
  return {
    volumeUsd: sum(({ notionalUsd }) => notionalUsd),
    feesUsd: sum(({ feeUsd }) => feeUsd),
    netPnlUsd: sum(({ pnlUsd, feeUsd }) => pnlUsd - feeUsd),
  };
}

/** Newest first */
export function listTradesToday(world: World, symbol?: string): PerpsTrade[] {
  const midnight = lastMidnight(world.now());
  const trades = world.part(createPerpsAccount).trades();
  return trades.filter((trade) => trade.at >= midnight && (symbol === undefined || trade.symbol === symbol));
}

/** How the price moved in the minute after a maker fill, from the account's side; null until then. */
export function readMarkout(world: World, { symbol, isBuy, isTaker, at }: PerpsTrade): number | null {
  const market = findPerpsMarket(symbol);
  // The minute has to be over, as the price at its end is not known before.
  if (!market || isTaker || at + MARKOUT_MS > world.now()) return null;
  // Positive is good for the account: a sell followed by a fall of 4 bps gives +4.
  return (isBuy ? 1 : -1) * moveBps(world, market, at, at + MARKOUT_MS);
}

/** Over the newest `n` fills of the day that are at least a minute old. */
export function averageMarkout(world: World, symbol: string) {
  // Taker fills and those still too fresh go before the cut, so they do not use up places among
  // the newest.
  const measured = listTradesToday(world, symbol)
    .map((trade) => readMarkout(world, trade))
    .filter((markout) => markout !== null)
    .slice(0, world.config.perpsMarkoutMinFills);
  const n = measured.length;
  return { n, avgBps: n === 0 ? null : measured.reduce((sum, markout) => sum + markout, 0) / n };
}

/** Why a breaker keeps every market from being quoted. */
export function findPerpsHalt(world: World): string | null {
  const { config } = world;
  const account = world.part(createPerpsAccount);
  const today = sumTrades(listTradesToday(world));
  const openUsd = account.unrealizedUsd();
  // This limit is a negative number, and 0 or more turns it off. At -50, closed trades of -30 and
  // open positions of -20 trip it. The open part counts from entry, so it can include moves of
  // earlier days.
  const hasLostDay =
    config.perpsDailyLossLimit < 0 && today.netPnlUsd + openUsd <= config.perpsDailyLossLimit;
  // Asked before the other breakers, so a reached volume target cannot keep a loss from being
  // noted.
  if (world.part(createDailyStops).holds("perpsDailyLossLimit", hasLostDay)) {
    return `today's loss has reached $${-config.perpsDailyLossLimit}, so it waits for midnight UTC`;
  }
  if (config.perpsDailyVolumeTargetUsd > 0 && today.volumeUsd >= config.perpsDailyVolumeTargetUsd) {
    return "today's volume target is reached";
  }
  // The sign flips here, as this limit is a positive number: -80 realised and -40 open make a loss
  // of 120.
  const lifetimeLossUsd = -(account.lifetimePnlUsd() + openUsd);
  return config.perpsLifetimeLossLimitUsd > 0 && lifetimeLossUsd >= config.perpsLifetimeLossLimitUsd
    ? "the lifetime loss limit is reached"
    : null;
}
