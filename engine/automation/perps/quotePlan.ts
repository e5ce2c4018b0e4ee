import type { AppConfig } from "#model/config/appConfig";
import type { Complete } from "#model/engine/maybe";
import type { PerpsQuote } from "#model/engine/perps";

/** Rewards count what rests within each distance of the mid, with this weight. */
const rewardTiers: [withinBps: number, weight: number][] = [
  [5, 1],
  [10, 0.25],
  [20, 0.1],
];
const MAX_CREDITED_USD = 100_000;
const MAX_LEVELS = 3;
const SMALLEST_QUOTE_USD = 10;
const BPS = 10_000;

/** What the settings would rest around this mid while holding a position of this value, in dollars and signed. */
export function planQuotes(
  config: AppConfig,
  market: { mid: number; spreadBps: number },
  positionUsd: number,
): Complete<PerpsQuote>[] {
  const fullness = Math.max(-1, Math.min(1, positionUsd / config.perpsMaxInventoryUsd));
  // A long position moves both quotes down: sell sooner, buy later.
  const center = market.mid * (1 - (config.perpsSkewBps * fullness) / BPS);
  const sides = [true, false].filter((isBuy) => sizeQuoteUsd(config, isBuy, positionUsd) > 0);
  return listDistancesBps(config, market.spreadBps).flatMap((distanceBps) =>
    sides.map((buy) => ({ buy, price: center * (1 + ((buy ? -1 : 1) * distanceBps) / BPS) })),
  );
}

/** Of the next quote while holding a position of this value: it may fill the inventory, and no more. */
export function sizeQuoteUsd(config: AppConfig, isBuy: boolean, positionUsd: number): number {
  const { perpsSizeUsd, perpsMaxInventoryUsd } = config;
  const roomUsd = perpsMaxInventoryUsd + (isBuy ? -positionUsd : positionUsd);
  return roomUsd < Math.min(SMALLEST_QUOTE_USD, perpsSizeUsd) ? 0 : Math.min(perpsSizeUsd, roomUsd);
}

/** Reward score of one side. */
export function scoreQuotes(config: AppConfig): number {
  return rewardTiers.reduce((score, [withinBps, weight], tier) => {
    const beyondBps = rewardTiers[tier - 1]?.[0] ?? -1;
    const inTier = listDistancesBps(config, 0).filter(
      (distance) => distance > beyondBps && distance <= withinBps,
    );
    return score + weight * Math.min(MAX_CREDITED_USD, inTier.length * config.perpsSizeUsd);
  }, 0);
}

/** A distance of 0 joins the best price. */
function listDistancesBps(config: AppConfig, spreadBps: number): number[] {
  const levels = Math.min(MAX_LEVELS, Math.max(1, Math.round(config.perpsLevels)));
  return Array.from({ length: levels }, (_, level) =>
    Math.max(spreadBps / 2, config.perpsQuoteBps + level * config.perpsLevelStepBps),
  );
}
