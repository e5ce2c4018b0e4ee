/*
 * Runs four rows through the sort by move, closing time, spread and title, and compares the order
 * of the titles that comes out.
 */
import { expect, it } from "vitest";
import type { DiscoverColumn, MarketListing } from "#model/engine/terminalMarkets";
import { rankOrder, sortListings } from "./sortListings";

/**
 * Three rows share a spread of 1, so they must stay in this order behind f with 0.5. Null and
 * undefined both count as missing, whereas -2 hours is a figure and sorts below 30.
 */
const rows = [
  { title: "b", priceChange24h: 5, hoursToClose: null, spread: 1 },
  { title: "é", priceChange24h: null, hoursToClose: 30, spread: 1 },
  { title: "a", priceChange24h: -8, hoursToClose: -2, spread: 1 },
  { title: "f", priceChange24h: 0, hoursToClose: undefined, spread: 0.5 },
] as unknown as MarketListing[];

it.each<[DiscoverColumn, keyof MarketListing, "up" | "down", string]>([
  ["volume", "priceChange24h", "down", "b f a é"],
  ["volume", "priceChange24h", "up", "a f b é"],
  ["volatility", "priceChange24h", "down", "a b f é"],
  ["volatility", "priceChange24h", "up", "f b a é"],
  ["new", "hoursToClose", "up", "a é b f"],
  ["new", "hoursToClose", "down", "é a b f"],
  ["new", "spread", "up", "f b é a"],
  ["new", "title", "down", "f é b a"],
])("sorts %s by %s, %s", (column, key, direction, titles) => {
  const sorted = sortListings(rows, column, { key, isAscending: direction === "up" });
  expect(sorted.map(({ title }) => title).join(" ")).toBe(titles);
  expect(sortListings(rows, column, rankOrder)).toEqual(rows);
});
