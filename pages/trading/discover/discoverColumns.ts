import type { DiscoverCategory, DiscoverColumn, MarketListing } from "#model/engine/terminalMarkets";

export const discoverRefreshMs = 20_000;

export const discoverColumns: { id: DiscoverColumn; label: string; hint: string }[] = [
  { id: "new", label: "New", hint: "Recently listed markets" },
  { id: "closing", label: "Closing soon", hint: "Still tradable, closing soonest" },
  { id: "volume", label: "High volume", hint: "Most traded in the last 24h" },
  { id: "volatility", label: "High volatility", hint: "Biggest 24h price move" },
  { id: "watchlist", label: "Watchlist", hint: "Markets you starred" },
];

/** Rows of a Discover column that fills the page. */
export const discoverColumnLimit = 100;

export interface DiscoverSortColumn {
  key: keyof MarketListing;
  header: string;
  isNumeric: boolean;
  hint?: string;
  /** What the first click on the header does; the next one turns it round. */
  ascendsFirst: boolean;
}

export const discoverSortColumns: readonly DiscoverSortColumn[] = [
  { key: "title", header: "Market", isNumeric: false, ascendsFirst: true },
  {
    key: "probability",
    header: "Price",
    isNumeric: true,
    hint: "YES probability, cents",
    ascendsFirst: false,
  },
  {
    key: "priceChange1h",
    header: "1H",
    isNumeric: true,
    hint: "Signed price move over the last hour",
    ascendsFirst: false,
  },
  {
    key: "priceChange24h",
    header: "24H",
    isNumeric: true,
    hint: "Signed price move over the last day",
    ascendsFirst: false,
  },
  { key: "volume24hUsd", header: "Vol 24h", isNumeric: true, ascendsFirst: false },
  { key: "volumeTotalUsd", header: "Vol total", isNumeric: true, ascendsFirst: false },
  { key: "liquidityUsd", header: "Liquidity", isNumeric: true, ascendsFirst: false },
  {
    key: "spread",
    header: "Spread",
    isNumeric: true,
    hint: "Ask minus bid. Never a half-spread",
    ascendsFirst: true,
  },
  { key: "hoursToClose", header: "Closes", isNumeric: true, ascendsFirst: true },
];

export const discoverCategories: readonly DiscoverCategory[] = [
  "crypto",
  "sports",
  "politics",
  "finance",
  "tech",
  "economics",
  "culture",
  "geopolitics",
  "weather",
  "other",
];
