/*
 * Answers the terminal's lists of markets: a column with filters, or a search by words or id.
 * Discovery takes the open markets or the starred ones, judges each against the filters, ranks
 * those that pass, cuts the list and only then describes the rows. A market whose figure is
 * unknown is counted rather than silently dropped. Both ways in share one blank reply, which
 * offline mode returns with its note.
 */
import type {
  DiscoverColumn,
  DiscoverFilters,
  DiscoverRequest,
  DiscoverResult,
  SearchRequest,
} from "#model/engine/terminalMarkets";
import type { Market } from "../markets/market";
import { HOUR_MS } from "../world/time";
import type { World } from "../world/world";
import { changeOver, describeListing, liquidityOf, OFFLINE_NOTE } from "./describeMarket";
import { createWatchlist } from "./watchlist";

type NumberFilter = Exclude<keyof DiscoverFilters, "categories">;
type ReadFigure = (world: World, market: Market) => number | null;

const MAX_ROWS = 500;
const UNSTARRED_NOTE = "No market is starred yet. The star before a market's title adds it here.";

const readProbability: ReadFigure = (world, market) => world.markets.quote(market, "yes").midCents;
const readLiquidity: ReadFigure = (world, market) => liquidityOf(market, world.now());
const readHoursToClose: ReadFigure = (world, market) => (market.closesAt - world.now()) / HOUR_MS;

/**
 * Pairs each bound with the figure it limits and the direction. A new numeric filter needs only an
 * entry here, because the judging loops over this table.
 */
const numberFilters: Record<NumberFilter, [read: ReadFigure, keeps: "least" | "most"]> = {
  minVolume24hUsd: [(_, market) => market.volume24hUsd, "least"],
  minLiquidityUsd: [readLiquidity, "least"],
  minProbability: [readProbability, "least"],
  maxProbability: [readProbability, "most"],
  minHoursToClose: [readHoursToClose, "least"],
  maxHoursToClose: [readHoursToClose, "most"],
};

/** Markets with the lowest rank come first. */
const columnRanks: Record<DiscoverColumn, (world: World, market: Market) => number> = {
  new: (_, market) => -market.opensAt,
  closing: (_, market) => market.closesAt,
  volume: (_, market) => -market.volume24hUsd,
  // A market younger than a day is ranked by its last hour, and one younger than an hour as
  // unmoved. The sign is dropped, so a fall of 6 cents ranks before a rise of 4.
  volatility: (world, market) =>
    -Math.abs(changeOver(world, market, 24) ?? changeOver(world, market, 1) ?? 0),
  // Equal ranks leave the order of the watchlist as it is, since the sort is stable.
  watchlist: () => 0,
};

export function discoverMarkets(world: World, request: Partial<DiscoverRequest>): DiscoverResult {
  const { column = "volume", limit = 25, filters = {} } = request;
  if (world.config.terminalOfflineMode) return listNothing(world, column, OFFLINE_NOTE);
  // A column without a rank is sorted by volume.
  const rankOf = columnRanks[column] ?? columnRanks.volume;
  const markets = column === "watchlist" ? world.part(createWatchlist).markets() : world.markets.listOpen();
  if (column === "watchlist" && markets.length === 0) return listNothing(world, column, UNSTARRED_NOTE);

  let skippedForUnknown = 0;
  // Counts only markets of other categories. One that fails a numeric bound appears in neither
  // count.
  let excluded = 0;
  const kept: { market: Market; rank: number }[] = [];
  for (const market of markets) {
    if (filters.categories?.length && !filters.categories.includes(market.topic)) {
      excluded += 1;
      continue;
    }
    const verdict = judgeNumbers(world, market, filters);
    // This must be tested first: "unknown" is a truthy string and would otherwise be kept as a
    // match.
    if (verdict === "unknown") skippedForUnknown += 1;
    else if (verdict) kept.push({ market, rank: rankOf(world, market) });
  }
  kept.sort((a, b) => a.rank - b.rank);
  const rows = kept.slice(0, clampLimit(limit)).map(({ market }) => describeListing(world, market));
  return { ...listNothing(world, column, null), rows, skippedForUnknown, excluded };
}

/** Finds markets by the words of their question, or one by its condition id. */
export function searchMarkets(
  world: World,
  { query = "", limit = 40 }: Partial<SearchRequest>,
): DiscoverResult {
  if (world.config.terminalOfflineMode) return listNothing(world, "volume", OFFLINE_NOTE);
  // Dropping empty strings lets " above bitcoin " become two words despite the spaces around it.
  const words = query.toLowerCase().split(/\s+/).filter(Boolean);
  const byId = words.length === 1 && words[0]?.startsWith("0x") ? world.markets.find(words[0]) : null;
  const found = byId
    ? [byId]
    : world.markets.listOpen().filter(({ title, eventTitle, ticker, category, topic }) => {
        const text = `${title} ${eventTitle} ${ticker} ${category} ${topic}`.toLowerCase();
        // The length check is needed because `every` is true for an empty list, so a blank query
        // would match everything.
        return words.length > 0 && words.every((word) => text.includes(word));
      });
  const rows = found
    .toSorted((a, b) => b.volume24hUsd - a.volume24hUsd)
    .slice(0, clampLimit(limit))
    .map((market) => describeListing(world, market));
  return { ...listNothing(world, "volume", null), rows };
}

/** A bound that is null or missing is no bound. */
function judgeNumbers(world: World, market: Market, filters: DiscoverFilters): boolean | "unknown" {
  let isUnknown = false;
  for (const [name, [read, keeps]] of Object.entries(numberFilters) as [
    NumberFilter,
    [ReadFigure, string],
  ][]) {
    const bound = filters[name];
    if (typeof bound !== "number") continue;
    const value = read(world, market);
    // Not final yet: a later bound may still reject the market, and then it is not counted as
    // unknown. A value equal to its bound passes.
    if (value === null) isUnknown = true;
    else if (keeps === "least" ? value < bound : value > bound) return false;
  }
  return isUnknown ? "unknown" : true;
}

function listNothing(world: World, column: DiscoverColumn, note: string | null): DiscoverResult {
  return { column, rows: [], fetchedAt: world.nowIso(), skippedForUnknown: 0, excluded: 0, note };
}

function clampLimit(limit: number): number {
  // A limit of 9999 becomes 500 and one of -3 becomes 0, which `slice` would otherwise count from
  // the end.
  return Math.min(MAX_ROWS, Math.max(0, limit));
}
