import type { Maybe } from "#model/engine/maybe";
import { formatGrouped, isMissing, missingMark } from "#ui/kit/formatters";

/**
 * Always with cents, and with a true minus sign: −$1,234.50. `isSigned` puts a plus before what is above 0. Less than half
 * a cent, as a sum of fractions may leave it, has no sign.
 */
export function signedUsd(usd: Maybe<number>, isSigned = false): string {
  if (isMissing(usd)) return missingMark;
  const size = Math.abs(usd);
  const sign = usd < 0 ? "−" : isSigned ? "+" : "";
  return `${size < 0.005 ? "" : sign}$${formatGrouped(size, 2, 2)}`;
}

export function countText(count: Maybe<number>): string {
  return isMissing(count) ? missingMark : formatGrouped(count, 0, 0);
}

/** Takes 3.2 for 3.2 %. */
export function percentText(percent: Maybe<number>): string {
  return isMissing(percent) ? missingMark : `${percent.toFixed(1)}%`;
}

/** What rounds to nothing has no sign, which could contradict the dollars beside it. */
export function signedPercentText(percent: number): string {
  const size = Math.abs(percent);
  const sign = percent < 0 ? "−" : "+";
  return size < 0.05 ? percentText(0) : sign + percentText(size);
}

/** As few digits as a label can do with: $950, $4.2K, $38K, $1.5M. */
export function formatUsdShort(usd: number): string {
  if (usd >= 1_000_000) return `$${(usd / 1_000_000).toFixed(1)}M`;
  if (usd >= 1000) return `$${(usd / 1000).toFixed(usd >= 10_000 ? 0 : 1)}K`;
  return `$${Math.round(usd)}`;
}

/** Zero counts as a gain. */
export function signOf(amount: number): string {
  return amount >= 0 ? "+" : "−";
}
