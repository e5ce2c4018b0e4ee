import { Star } from "lucide-react";
import type { WatchlistEntry } from "../../../model/engine/terminalMarkets";
import { joinClasses } from "../../../ui/glass/joinClasses";
import type { MarketWatch } from "../useWatchlist";

export interface WatchStarProps {
  market: WatchlistEntry;
  watch: MarketWatch;
}

/** Shows while its row is under the pointer, and always on a market that is watched. */
export function WatchStar({ market, watch }: WatchStarProps) {
  const isWatched = watch.isWatched(market.conditionId);
  const action = isWatched ? "Remove from watchlist" : "Add to watchlist";
  return (
    <button
      type="button"
      className={joinClasses("tavrek-btn-icon is-xs tavrek-star", isWatched && "tavrek-warn")}
      title={action}
      aria-label={action}
      aria-pressed={isWatched}
      onClick={() => watch.toggle(market)}
    >
      <Star className={joinClasses("tavrek-icon tavrek-icon-sm", isWatched && "is-filled")} aria-hidden />
    </button>
  );
}
