/*
 * Builds the text line of a paper order from what was asked, filled and still resting. Parts that
 * are not positive are left out, so an order with nothing filled and nothing resting shows the
 * "asked" part alone.
 */
import type { PaperOrder } from "#model/engine/terminalPortfolio";
import { formatCents1, formatCentsExact, formatContracts, isMissing, isPositive } from "#ui/kit/formatters";

/** asked 100 @ 46¢ · filled 60 @ 45.5¢ · 40 resting */
export function describePaperOrder(order: PaperOrder): string {
  const { requestedSize, requestedPriceCents, filledSize, avgFillPriceCents, restingSize } = order;
  const average = isMissing(avgFillPriceCents) ? "" : ` @ ${formatCents1(avgFillPriceCents)}`;
  return [
    `asked ${formatContracts(requestedSize)} @ ${formatCentsExact(requestedPriceCents)}`,
    ...(isPositive(filledSize) ? [`filled ${formatContracts(filledSize)}${average}`] : []),
    ...(isPositive(restingSize) ? [`${formatContracts(restingSize)} resting`] : []),
  ].join(" · ");
}
