/*
 * Joins market and side into one string, so that maps and searches can compare sides by value.
 */
import type { MarketSide } from "./ledger";

/** Names one side of one market. */
export function sideKey({ conditionId, side }: MarketSide): string {
  return `${conditionId}|${side}`;
}

export function findSide<Item extends MarketSide>(
  items: readonly Item[],
  wanted: MarketSide,
): Item | undefined {
  return items.find((item) => sideKey(item) === sideKey(wanted));
}
