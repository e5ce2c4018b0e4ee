import type { AppConfig } from "#model/config/appConfig";
import { SMALLEST_ORDER } from "../money/exchangeOrder";

/**
 * Contracts of the next position: from the smallest to the largest size as the edge grows, under the hard cap.
 * 0 when the cap doesn't buy the smallest order.
 */
export function sizePosition(
  config: AppConfig,
  edgePts: number,
  priceCents: number,
  balanceUsd: number,
): number {
  const span = config.sizingMaxEdge - config.sizingBaseEdge;
  const strength = span > 0 ? Math.min(1, Math.max(0, (edgePts - config.sizingBaseEdge) / span)) : 1;
  const between = (low: number, high: number) => low + (high - low) * strength;
  const contracts =
    config.sizingMode === "contracts"
      ? between(config.minContracts, config.maxContracts)
      : (between(config.minSizeFraction, config.maxSizeFraction) * balanceUsd * 100) / priceCents;
  const affordable = (config.hardMaxPositionUsd * 100) / priceCents;
  if (affordable < SMALLEST_ORDER) return 0;
  return Math.max(SMALLEST_ORDER, Math.floor(Math.min(contracts, affordable)));
}
