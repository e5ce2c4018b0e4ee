/*
 * Keeps the watched markets in a saved section. `answer` returns the whole list whatever the
 * action, so a request without a change is a plain read.
 */
import type { Watchlist, WatchlistEntry, WatchlistRequest } from "#model/engine/terminalMarkets";
import type { Market } from "../markets/market";
import type { World } from "../world/world";

export function createWatchlist(world: World) {
  const section = world.saved.section(
    "watchlist",
    { entries: [] as WatchlistEntry[] },
    { entries: [{ conditionId: "string" }] },
  );

  return {
    answer(request: Partial<WatchlistRequest>): Watchlist {
      if (request.action === "add" || request.action === "remove") {
        const { conditionId, title } = request as WatchlistEntry;
        // Dropping the old entry first prevents duplicates: adding a market again moves it to the
        // end with its new title.
        const others = section.value.entries.filter((entry) => entry.conditionId !== conditionId);
        const isAdded = request.action === "add" && typeof conditionId === "string";
        section.save({ entries: isAdded ? [...others, { conditionId, title: title ?? "" }] : others });
      }
      return { entries: section.value.entries };
    },
    markets: (): Market[] =>
      section.value.entries.flatMap(({ conditionId }) => {
        const market = world.markets.find(conditionId);
        // Ids that the directory cannot find are skipped here but stay saved.
        return market ? [market] : [];
      }),
  };
}
