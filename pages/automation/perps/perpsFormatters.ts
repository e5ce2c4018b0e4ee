import type { Maybe } from "#model/engine/maybe";
import { formatFixed, formatGrouped, isMissing, missingMark } from "#ui/kit/formatters";

/** $950, $1.2k, $1.84M */
export function formatVolumeUsd(usd: Maybe<number>): string {
  if (isMissing(usd)) return missingMark;
  if (Math.abs(usd) >= 1e6) return `$${(usd / 1e6).toFixed(2)}M`;
  if (Math.abs(usd) >= 1e3) return `$${(usd / 1e3).toFixed(1)}k`;
  return `$${usd.toFixed(0)}`;
}

/** As `formatVolumeUsd`, with a step for billions: $2.40B */
export function formatLargeUsd(usd: Maybe<number>): string {
  return !isMissing(usd) && Math.abs(usd) >= 1e9 ? `$${(usd / 1e9).toFixed(2)}B` : formatVolumeUsd(usd);
}

/** The smaller the price, the more decimals: 64,210.5, 12.346, 0.123457 */
export function formatPerpsPrice(price: Maybe<number>): string {
  if (isMissing(price)) return missingMark;
  return formatGrouped(price, 0, priceDecimals(Math.abs(price)));
}

/** +1.5, +0.0, -3.0 */
export function formatSignedNumber(value: Maybe<number>, decimals = 1): string {
  return `${!isMissing(value) && value >= 0 ? "+" : ""}${formatFixed(value, decimals)}`;
}

/** A missing figure gets no unit. */
export function withUnit(figure: string, unit: string): string {
  return figure === missingMark ? figure : figure + unit;
}

/** For figures that are only colored when they go against the user. */
export function lossClass(value: Maybe<number>): string | undefined {
  return !isMissing(value) && value < 0 ? "tavrek-loss" : undefined;
}

function priceDecimals(price: number): number {
  if (price >= 1000) return 1;
  if (price >= 10) return 3;
  return price >= 1 ? 4 : 6;
}
