/*
 * Produces the price chart of one side of a market. The range is turned into a start and an end,
 * the moments between them are priced from the quotes, and quiet markets get gaps. The history
 * reply adds where the points come from and why they may be few, while the bare list can also be
 * used alone.
 */
import type { Complete } from "#model/engine/maybe";
import type { ChartRange, ContractSide, PriceHistory, PricePoint } from "#model/engine/terminalMarkets";
import type { Market } from "../markets/market";
import { listMoments } from "../world/listMoments";
import { hashFraction } from "../world/randomSource";
import { DAY_MS, HOUR_MS, MINUTE_MS } from "../world/time";
import type { World } from "../world/world";
import { OFFLINE_NOTE } from "./describeMarket";

const THIN_POINTS = 12;
/** Below this volume some minutes pass without a trade. */
const QUIET_VOLUME_USD = 40_000;
const QUIET_SHARE = 0.08;
/** The exchange has no history of a market as young as this, but we have watched it. */
const OWN_FEED_UNTIL_MS = 10 * MINUTE_MS;

const spansMs: Record<ChartRange, number> = {
  "1h": HOUR_MS,
  "6h": 6 * HOUR_MS,
  "1d": DAY_MS,
  "1w": 7 * DAY_MS,
  max: Number.POSITIVE_INFINITY,
};

export function describeHistory(
  world: World,
  market: Market,
  side: ContractSide,
  interval: ChartRange,
): Complete<PriceHistory> {
  const isOffline = world.config.terminalOfflineMode;
  const points = isOffline ? [] : listPrices(world, market, side, interval);
  const ownFeed = !isOffline && world.now() - market.opensAt < OWN_FEED_UNTIL_MS;
  return {
    conditionId: market.conditionId,
    side,
    interval,
    points,
    source: ownFeed ? "clob-ws" : "clob",
    ownFeed,
    thin: !isOffline && points.length < THIN_POINTS,
    note: isOffline ? OFFLINE_NOTE : ownFeed ? "Built from quotes that this machine received itself." : null,
  };
}

/** Ends with the present price, or with the last one of a market that has closed. */
export function listPrices(
  world: World,
  market: Market,
  side: ContractSide,
  interval: ChartRange,
): Complete<PricePoint>[] {
  const end = Math.min(world.now(), market.closesAt);
  // The infinite span of "max" always yields to the opening time. A range missing from the table
  // counts as a day.
  const from = Math.max(market.opensAt, end - (spansMs[interval] ?? DAY_MS));
  // The end itself is never a gap, so a chart that reaches it closes with a price.
  return listMoments(from, end).map((at) => ({
    t: Math.floor(at / 1000),
    p: at < end && isQuiet(market, at) ? null : world.markets.quote(market, side, at).midCents,
  }));
}

/**
 * The draw is made per minute from the seed, so the gaps stay in place when the chart is loaded
 * again and are the same for both sides. The first ten minutes have none.
 */
function isQuiet({ volume24hUsd, opensAt, seed }: Market, at: number): boolean {
  return (
    volume24hUsd < QUIET_VOLUME_USD &&
    at - opensAt >= OWN_FEED_UNTIL_MS &&
    hashFraction(seed, Math.floor(at / MINUTE_MS), 4) < QUIET_SHARE
  );
}
