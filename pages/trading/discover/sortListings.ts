/*
 * Orders market rows by one chosen field, without changing the array passed in.
 */
import type { DiscoverColumn, MarketListing } from "#model/engine/terminalMarkets";

export interface ListingSort {
  /** `rank` is the engine's own order. */
  key: keyof MarketListing | "rank";
  isAscending: boolean;
}

export const rankOrder: ListingSort = { key: "rank", isAscending: true };

/** Markets without the figure come last in both directions; equal ones keep the engine's order. */
export function sortListings(
  rows: readonly MarketListing[],
  column: DiscoverColumn,
  { key, isAscending }: ListingSort,
): readonly MarketListing[] {
  // Hands back the caller's own array, not a copy; the direction has no effect here.
  if (key === "rank") return rows;
  const direction = isAscending ? 1 : -1;
  if (key === "title") return rows.toSorted((a, b) => direction * a.title.localeCompare(b.title));

  const isByMagnitude = column === "volatility" && key === "priceChange24h";
  const read = ({ [key]: value }: MarketListing) => {
    if (typeof value !== "number" || Number.isNaN(value)) return null;
    return isByMagnitude ? Math.abs(value) : value;
  };
  return rows.toSorted((a, b) => {
    const [first, second] = [read(a), read(b)];
    // Direction is left out, so a missing figure goes last both ways: null against 5 gives 1 - 0 =
    // 1. Two missing ones give 0 and keep their order, because toSorted is stable.
    if (first === null || second === null) return Number(first === null) - Number(second === null);
    return direction * (first - second);
  });
}
