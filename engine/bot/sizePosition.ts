import type { AppConfig } from "#model/config/appConfig";
import type { MarketQuote } from "../markets/marketQuote";
import { SMALLEST_ORDER } from "../money/exchangeOrder";

/** An order at this moment's price, sized so that a fill at its limit still keeps the cap on a position. */
export function planEntry(
  config: AppConfig,
  edgePts: number,
  { midCents, askCents }: Pick<MarketQuote, "midCents" | "askCents">,
  balanceUsd: number,
): { contracts: number; limitCents: number } {
  const crossCents = Math.max(1, Math.min(99, askCents + config.crossSpreadFallbackOffset));
  const limits: Record<string, number> = { limit_mid: Math.max(1, Math.floor(midCents)), market: 99 };
  const limitCents = limits[config.orderStyle] ?? crossCents;
  return {
    contracts: sizePosition(
      config,
      edgePts,
      Math.min(limitCents, Math.max(crossCents, askCents)),
      balanceUsd,
    ),
    limitCents,
  };
}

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
  const excess = edgePts - config.sizingBaseEdge;
  // Nothing lies between the two edges when the upper one is the lower number.
  const strength = span > 0 ? Math.min(1, Math.max(0, excess / span)) : Number(excess > 0);
  const between = (low: number, high: number) => low + (high - low) * strength;
  const contracts =
    config.sizingMode === "contracts"
      ? between(config.minContracts, config.maxContracts)
      : (between(config.minSizeFraction, config.maxSizeFraction) * balanceUsd * 100) / priceCents;
  const affordable = (config.hardMaxPositionUsd * 100) / priceCents + 1e-9;
  if (affordable < SMALLEST_ORDER) return 0;
  return Math.max(SMALLEST_ORDER, Math.floor(Math.min(contracts, affordable)));
}
