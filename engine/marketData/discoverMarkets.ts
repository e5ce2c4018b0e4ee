import type {
  DiscoverColumn,
  DiscoverFilters,
  DiscoverRequest,
  DiscoverResult,
  MarketListing,
  SearchRequest,
} from "../../model/engine/terminalMarkets";
import type { World } from "../world/world";
import { describeListing, OFFLINE_NOTE } from "./describeMarket";
import { createWatchlist } from "./watchlist";

type NumberFilter = Exclude<keyof DiscoverFilters, "categories">;
type Figure = "volume24hUsd" | "liquidityUsd" | "probability" | "hoursToClose";

const numberFilters: Record<NumberFilter, [figure: Figure, keeps: "least" | "most"]> = {
  minVolume24hUsd: ["volume24hUsd", "least"],
  minLiquidityUsd: ["liquidityUsd", "least"],
  minProbability: ["probability", "least"],
  maxProbability: ["probability", "most"],
  minHoursToClose: ["hoursToClose", "least"],
  maxHoursToClose: ["hoursToClose", "most"],
};

/** Rows with the lowest rank come first. */
const columnRanks: Record<DiscoverColumn, (row: MarketListing, opensAt: number) => number> = {
  new: (_, opensAt) => -opensAt,
  closing: (row) => row.hoursToClose ?? Number.POSITIVE_INFINITY,
  volume: (row) => -(row.volume24hUsd ?? 0),
  volatility: (row) => -Math.abs(row.priceChange24h ?? row.priceChange1h ?? 0),
  watchlist: () => 0,
};

const MOST_ROWS = 500;

export function discoverMarkets(world: World, request: Partial<DiscoverRequest>): DiscoverResult {
  const { column = "volume", limit = 25, filters = {} } = request;
  const rankOf = columnRanks[column] ?? columnRanks.volume;
  const markets = column === "watchlist" ? world.part(createWatchlist).markets() : world.markets.listOpen();
  if (world.config.terminalOfflineMode) return listNothing(world, column, OFFLINE_NOTE);

  let skippedForUnknown = 0;
  let excluded = 0;
  const kept: { row: MarketListing; rank: number }[] = [];
  for (const market of markets) {
    const row = describeListing(world, market);
    const isOfCategory = !filters.categories?.length || filters.categories.some((id) => id === market.topic);
    const verdict = judgeNumbers(row, filters);
    if (!isOfCategory) excluded += 1;
    else if (verdict === "unknown") skippedForUnknown += 1;
    else if (verdict) kept.push({ row, rank: rankOf(row, market.opensAt) });
  }
  kept.sort((a, b) => a.rank - b.rank);
  const rows = kept.slice(0, clampLimit(limit)).map(({ row }) => row);
  return { column, rows, fetchedAt: world.nowIso(), skippedForUnknown, excluded, note: null };
}

/** Finds markets by the words of their question, or one by its condition id. */
export function searchMarkets(world: World, { query = "", limit = 40 }: Partial<SearchRequest>): DiscoverResult {
  if (world.config.terminalOfflineMode) return listNothing(world, "volume", OFFLINE_NOTE);
  const words = query.toLowerCase().split(/\s+/).filter(Boolean);
  const byId = words.length === 1 && words[0]?.startsWith("0x") ? world.markets.find(words[0]) : null;
  const found = byId
    ? [byId]
    : world.markets.listOpen().filter(({ title, eventTitle, ticker, category, topic }) => {
        const text = `${title} ${eventTitle} ${ticker} ${category} ${topic}`.toLowerCase();
        return words.length > 0 && words.every((word) => text.includes(word));
      });
  const rows = found
    .toSorted((a, b) => b.volume24hUsd - a.volume24hUsd)
    .slice(0, clampLimit(limit))
    .map((market) => describeListing(world, market));
  return { ...listNothing(world, "volume", null), rows };
}

/** A bound that is null or missing is no bound. */
function judgeNumbers(row: MarketListing, filters: DiscoverFilters): boolean | "unknown" {
  let isUnknown = false;
  for (const [name, [figure, keeps]] of Object.entries(numberFilters) as [NumberFilter, [Figure, string]][]) {
    const bound = filters[name];
    if (typeof bound !== "number") continue;
    const value = row[figure];
    if (value === null) isUnknown = true;
    else if (keeps === "least" ? value < bound : value > bound) return false;
  }
  return isUnknown ? "unknown" : true;
}

function listNothing(world: World, column: DiscoverColumn, note: string | null): DiscoverResult {
  return { column, rows: [], fetchedAt: world.nowIso(), skippedForUnknown: 0, excluded: 0, note };
}

function clampLimit(limit: number): number {
  return Math.min(MOST_ROWS, Math.max(0, limit));
}
