/*
 * Puts a resting order into one line of text. Parts are joined by dots, and the touch is left out
 * when it is missing.
 */
import type { WorkingOrder } from "#model/engine/terminalOrders";
import { formatCentsExact, isMissing, missingMark } from "#ui/kit/formatters";

/** Working · Buy 10 YES @ 42¢ · 4 of 10 filled · best ask 45.5¢ — not a position until it fills */
export function describeWorkingOrder(order: WorkingOrder): string {
  const { action, side, priceCents, bestTouchCents } = order;
  // An unknown size shows the missing mark in both places, while an unknown filled size counts as
  // 0, as in "0 of 10 filled".
  const size = order.size ?? missingMark;
  const price = formatCentsExact(priceCents);
  const name = action === "buy" ? "Buy" : "Sell";
  const touchName = action === "buy" ? "best ask" : "best bid";
  const touch = isMissing(bestTouchCents) ? [] : [`${touchName} ${formatCentsExact(bestTouchCents)}`];
  const parts = [
    "Working",
    `${name} ${size} ${side.toUpperCase()} @ ${price}`,
    `${order.filledSize ?? 0} of ${size} filled`,
    ...touch,
  ];
  return `${parts.join(" · ")} — not a position until it fills`;
}
