import type { Complete } from "#model/engine/maybe";
import type { ChartRange, ContractSide, PriceHistory, PricePoint } from "#model/engine/terminalMarkets";
import type { Market } from "../markets/market";
import { hashFraction } from "../world/randomSource";
import { MINUTE_MS } from "../world/time";
import type { World } from "../world/world";
import { OFFLINE_NOTE } from "./describeMarket";

const MAX_POINTS = 240;
/** A young market's line is drawn from finer steps, down to the quotes themselves. */
const MIN_POINTS = 60;
const QUOTE_STEP_MS = 2000;
const THIN_POINTS = 12;
/** Below this volume some periods pass without a trade. */
const QUIET_VOLUME_USD = 40_000;
const QUIET_SHARE = 0.08;
/** The exchange has no history of a market as young as this, but we have watched it. */
const OWN_FEED_UNTIL_MS = 10 * MINUTE_MS;

const ranges: Record<ChartRange, { spanMs: number; stepMs: number }> = {
  "1h": { spanMs: 60 * MINUTE_MS, stepMs: MINUTE_MS },
  "6h": { spanMs: 360 * MINUTE_MS, stepMs: 5 * MINUTE_MS },
  "1d": { spanMs: 1440 * MINUTE_MS, stepMs: 15 * MINUTE_MS },
  "1w": { spanMs: 10_080 * MINUTE_MS, stepMs: 60 * MINUTE_MS },
  max: { spanMs: Number.POSITIVE_INFINITY, stepMs: MINUTE_MS },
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
  const { spanMs, stepMs: usualStepMs } = ranges[interval] ?? ranges["1d"];
  const end = Math.min(world.now(), market.closesAt);
  const from = Math.max(market.opensAt, end - spanMs);
  const fineStepMs = Math.max(QUOTE_STEP_MS, (end - from) / MIN_POINTS);
  const stepMs = Math.max(Math.min(usualStepMs, fineStepMs), (end - from) / MAX_POINTS);
  const points: Complete<PricePoint>[] = [];
  for (let at = from; at < end - stepMs / 2; at += stepMs) {
    const isQuiet =
      stepMs >= MINUTE_MS &&
      market.volume24hUsd < QUIET_VOLUME_USD &&
      hashFraction(market.seed, Math.floor(at / stepMs), 4) < QUIET_SHARE;
    points.push(pointAt(world, market, side, at, isQuiet));
  }
  return [...points, pointAt(world, market, side, end, false)];
}

function pointAt(
  world: World,
  market: Market,
  side: ContractSide,
  at: number,
  isQuiet: boolean,
): Complete<PricePoint> {
  return { t: Math.floor(at / 1000), p: isQuiet ? null : world.markets.quote(market, side, at).midCents };
}
