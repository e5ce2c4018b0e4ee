/*
 * Builds the board of all markets with their rewards, and decides which of them the settings
 * quote. The changing figures are drawn from the world's seed, the symbol and a time slot, so
 * repeated reads within a slot agree without any stored state. `pickPerpsMarkets` ranks by volume
 * or by the same competition figure that the board shows. The picked markets then count as read,
 * whatever the draw for quiet books says.
 */
import type { AppConfig } from "#model/config/appConfig";
import type { PerpsBoard, PerpsBoardMarket } from "#model/engine/perps";
import { hashFraction, hashText } from "../../world/randomSource";
import { HOUR_MS, MINUTE_MS } from "../../world/time";
import type { World } from "../../world/world";
import { findPerpsMarket, type PerpsMarket, perpsMarkets } from "./perpsMarkets";
import { indexGapBps, midPrice } from "./perpsPrices";
import { scoreQuotes } from "./quotePlan";

/** Of one market and day. */
const POOL_USD = 850;
/** Makers have to reach this share of the exchange's maker volume to be paid. */
const NEEDED_SHARE = 0.01;
const FUNDING_SPAN_MS = 8 * HOUR_MS;
/** Quieter books are read in turns, so a few are always still to come. */
const SAMPLE_SPAN_MS = 10 * MINUTE_MS;
const UNSAMPLED_SHARE = 0.2;
const QUIET_VOLUME_USD = 1_000_000;

/**
 * Fixed when the module loads, close-only markets included. It is the base for coverage, for the
 * needed maker volume and for `shareOfMakers`, so those stay comparable.
 */
const weeklyVolumeUsd = 7 * perpsMarkets.reduce((sum, { dailyVolumeUsd }) => sum + dailyVolumeUsd, 0);

export function describePerpsBoard(world: World): PerpsBoard {
  // Close-only markets appear on the board but pay no pool, so they do not add to the daily total.
  const active = perpsMarkets.filter(({ closeOnly }) => !closeOnly);
  const picked = pickPerpsMarkets(world);
  // The books that the engine quotes are always read.
  const sampled = perpsMarkets.filter((market) => picked.includes(market) || isSampled(world, market));
  return {
    ok: true,
    error: null,
    markets: perpsMarkets.map((market) => describeMarket(world, market, sampled.includes(market))),
    poolPerMarketUsd: POOL_USD,
    dailyPoolUsd: POOL_USD * active.length,
    activeMarkets: active.length,
    exchangeVol7dUsd: weeklyVolumeUsd,
    volumeCoverage:
      (7 * sampled.reduce((sum, { dailyVolumeUsd }) => sum + dailyVolumeUsd, 0)) / weeklyVolumeUsd,
    makerVol7dNeededUsd: weeklyVolumeUsd * NEEDED_SHARE,
    myQuoteScore: scoreQuotes(world.config),
    fetchedAt: world.now(),
  };
}

/** Fraction of the exchange's maker volume of 7 days. */
export function shareOfMakers(volumeUsd: number): number {
  return volumeUsd / weeklyVolumeUsd;
}

/** The markets that the settings quote, best first. */
export function pickPerpsMarkets(world: World): PerpsMarket[] {
  const { perpsSelectMode, perpsMarkets: ticked, perpsCategories, perpsMarketCount } = world.config;
  if (perpsSelectMode === "manual") {
    // Names that match no market are skipped. The ticked order is kept, and neither the categories
    // nor the market count apply in this mode.
    const named = ticked.map(findPerpsMarket).filter((market) => market !== undefined);
    // Duplicates go after the lookup, because "btc-usd" and "BTC-USD" are different strings but
    // find the same market object.
    return [...new Set(named)].filter(({ closeOnly }) => !closeOnly);
  }
  // Competition is negated so that one descending sort serves both modes: the least contested
  // market comes first.
  const rank = (market: PerpsMarket) =>
    perpsSelectMode === "volume" ? market.dailyVolumeUsd : -readCompetition(world, market);
  // `filter` makes a new array, so the sort does not reorder the shared market table.
  return perpsMarkets
    .filter(({ closeOnly, category }) => !closeOnly && perpsCategories.includes(category))
    .sort((a, b) => rank(b) - rank(a))
    .slice(0, perpsMarketCount);
}

/** Changes by the hour, as other makers come and go. */
export function readCompetition({ seed, now }: World, { symbol, competingScore }: PerpsMarket): number {
  // Swings between 80% and 120% of the base: a draw of 0.25 gives 0.9, so 940,000 becomes 846,000.
  return Math.round(
    competingScore * (0.8 + 0.4 * hashFraction(hashText(seed, symbol), Math.floor(now() / HOUR_MS))),
  );
}

/** Per day, for quotes of these settings that rest all the time */
export function estimateRewardUsd(config: AppConfig, competingScore: number): number {
  const score = scoreQuotes(config);
  // The pool is split by score: 100,000 against 750,000 of others earns 850 * 100,000 / 850,000 =
  // 100 dollars.
  return (POOL_USD * score) / (score + competingScore);
}

/** Percent; changes every 8 hours */
export function readFundingApr({ seed }: World, { symbol }: PerpsMarket, at: number): number {
  const draw = hashFraction(hashText(seed, symbol), Math.floor(at / FUNDING_SPAN_MS), 3);
  // Maps the draw to -12 up to 22 percent with one decimal; 0.5 gives 5.
  return Math.round((draw * 34 - 12) * 10) / 10;
}

function describeMarket(world: World, market: PerpsMarket, isRead: boolean): PerpsBoardMarket {
  const now = world.now();
  const { symbol, category, closeOnly, dailyVolumeUsd, spreadBps, maxLeverage } = market;
  // `step` sets how long a draw holds, and `salt` keeps the draws for spread and open interest
  // independent of each other.
  const draw = (step: number, salt: number) =>
    hashFraction(hashText(world.seed, symbol), Math.floor(now / step), salt);
  const competingScore = readCompetition(world, market);
  const book = {
    estRewardUsd: estimateRewardUsd(world.config, competingScore),
    competingScore,
    spreadBps: spreadBps * (0.8 + 0.4 * draw(20_000, 1)),
    indexDevBps: indexGapBps(world, market, now),
    midPrice: midPrice(world, market, now),
  };
  // Has the same keys as `book`, so an unread market loses all its book figures together. Volume,
  // open interest and funding do not come from the book and stay.
  const unread = {
    estRewardUsd: null,
    competingScore: null,
    spreadBps: null,
    indexDevBps: null,
    midPrice: null,
  };
  return {
    instrumentId: instrumentIdOf(market),
    symbol,
    displaySymbol: symbol.replace("-USD", ""),
    category,
    closeOnly,
    ...(isRead ? book : unread),
    avgDailyVolUsd: dailyVolumeUsd,
    openInterestUsd: Math.round(dailyVolumeUsd * (0.5 + 0.2 * draw(HOUR_MS, 2))),
    fundingAprPct: closeOnly ? null : readFundingApr(world, market, now),
    maxLeverage,
  };
}

export function instrumentIdOf({ symbol }: PerpsMarket): string {
  return `perp-${symbol.toLowerCase()}`;
}

function isSampled({ seed, now }: World, { symbol, dailyVolumeUsd }: PerpsMarket): boolean {
  if (dailyVolumeUsd > QUIET_VOLUME_USD) return true;
  // Redrawn per market every ten minutes; a draw of 0.2 or more means read, so about a fifth of
  // the quiet books are missing at a time.
  return hashFraction(hashText(seed, symbol), Math.floor(now() / SAMPLE_SPAN_MS), 4) >= UNSAMPLED_SHARE;
}
