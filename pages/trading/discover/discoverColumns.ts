/*
 * Fixes which columns and categories the discover page offers, and in what order.
 */
import type { DiscoverCategory, DiscoverColumn } from "#model/engine/terminalMarkets";

/**
 * The ids are sent to the engine as they stand, while labels and hints are only display text. The
 * tests find columns by hint and expect five.
 */
export const discoverColumns: { id: DiscoverColumn; label: string; hint: string }[] = [
  { id: "new", label: "New", hint: "Recently listed markets" },
  { id: "closing", label: "Closing soon", hint: "Still tradable, closing soonest" },
  { id: "volume", label: "High volume", hint: "Most traded in the last 24h" },
  { id: "volatility", label: "High volatility", hint: "Biggest 24h price move" },
  { id: "watchlist", label: "Watchlist", hint: "Markets you starred" },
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
