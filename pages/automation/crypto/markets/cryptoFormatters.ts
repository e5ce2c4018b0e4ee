/*
 * Formats prices, moves, probabilities and time left for the market cards, with a common mark for
 * missing figures. Dollar amounts share one function that allows more decimals for smaller
 * amounts.
 */
import type { Maybe } from "#model/engine/maybe";
import { dropFloatError } from "#model/values/dropFloatError";
import { formatGrouped, isMissing, missingMark } from "#ui/kit/formatters";

/** The most decimals from $100, from $1 and below. */
type DecimalSteps = [large: number, medium: number, small: number];

export function formatSpotUsd(usd: Maybe<number>): string {
  return formatCoinUsd(usd, [2, 4, 6]);
}

/** A fall reads $-12.5. */
export function formatMoveUsd(usd: Maybe<number>): string {
  return formatCoinUsd(usd, [2, 3, 5]);
}

export function formatMinutesLeft(minutes: Maybe<number>): string {
  return isMissing(minutes) ? missingMark : `${minutes.toFixed(1)}m`;
}

export function formatProbPercent(fraction: Maybe<number>): string {
  return isMissing(fraction) ? missingMark : `${toHundredths(fraction)}%`;
}

/** A fraction of 1 as whole cents or per cent. */
export function toHundredths(fraction: number): number {
  // 0.285 * 100 gives 28.499999999999996, which would round to 28 instead of 29 if the error
  // weren't dropped first.
  return Math.round(dropFloatError(fraction * 100));
}

/**
 * As a spot price, 250.554 may have 2 decimals and reads $250.55, while 2.45678 may have 4 and
 * reads $2.4568.
 */
function formatCoinUsd(usd: Maybe<number>, [large, medium, small]: DecimalSteps): string {
  if (isMissing(usd)) return missingMark;
  if (usd >= 100) return `$${formatGrouped(usd, 0, large)}`;
  return `$${formatGrouped(usd, 0, usd >= 1 ? medium : small)}`;
}
