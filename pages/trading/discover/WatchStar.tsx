/*
 * Draws a toggle button for one market's place on the watchlist, with state and change both left
 * to `watch`.
 */
import { Star } from "lucide-react";
import type { WatchlistEntry } from "#model/engine/terminalMarkets";
import { joinClasses } from "#ui/glass/joinClasses";
import { IconButton } from "#ui/kit/IconButton";
import type { MarketWatch } from "../useWatchlist";

export interface WatchStarProps {
  market: WatchlistEntry;
  watch: MarketWatch;
}

export function WatchStar({ market, watch }: WatchStarProps) {
  // Membership is looked up by id on each render, while toggle gets the whole market as the entry.
  const isWatched = watch.isWatched(market.conditionId);
  return (
    <IconButton
      icon={Star}
      label={isWatched ? "Remove from watchlist" : "Add to watchlist"}
      isSmall
      className={joinClasses("tavrek-star", isWatched && "tavrek-warn")}
      aria-pressed={isWatched}
      onClick={() => watch.toggle(market)}
    />
  );
}
