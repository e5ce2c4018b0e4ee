/*
 * Checks the sort value of the 24H column: volatility turns a fall of -8 into 8, volume leaves it
 * signed, and null stays null in both.
 */
import { expect, it } from "vitest";
import type { MarketListing } from "#model/engine/terminalMarkets";
import { listingColumns } from "./listingColumns";

it.each([
  ["volume", [5, -8, null]],
  ["volatility", [5, 8, null]],
] as const)("sorts the day's move in the column %s by %j", (column, values) => {
  const move = listingColumns(column, {} as never).find(({ header }) => header === "24H");
  const markets = [5, -8, null].map((priceChange24h) => ({ priceChange24h }) as MarketListing);
  expect(markets.map((market) => move?.sortBy?.(market))).toEqual(values);
});
