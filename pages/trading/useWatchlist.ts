import { useState } from "react";
import type { WatchlistEntry } from "#model/engine/terminalMarkets";
import { tavrek } from "#ui/bridge";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import { useToast } from "#ui/kit/toasts/useToast";
import { useBackendRunning } from "#ui/shell/store/useBackendRunning";
import { useEngineData } from "#ui/shell/store/useEngineData";

export interface MarketWatch {
  /** Goes up with every star that was set or taken away here. */
  changeCount: number;
  isWatched(conditionId: string): boolean;
  /** Ends when the list shows the change, or the user knows why it doesn't. */
  toggle(market: WatchlistEntry): Promise<void>;
}

/** The markets that the user starred, as the engine lists them. */
export function useWatchlist(): MarketWatch {
  const toast = useToast();
  const isEngineRunning = useBackendRunning();
  const [changeCount, setChangeCount] = useState(0);
  const { last: watchedIds, invalidate } = useEngineData(["watchlist"], readWatchedIds);
  const isWatched = (conditionId: string) => watchedIds?.has(conditionId) ?? false;

  const toggle = async ({ conditionId, title }: WatchlistEntry) => {
    const action = isWatched(conditionId) ? "remove" : "add";
    try {
      if (!isEngineRunning) throw new Error("Backend not running");
      await tavrek.terminal.watchlist({ action, conditionId, title });
      setChangeCount((count) => count + 1);
      await invalidate();
    } catch (error) {
      toast.error(friendlyError(error));
    }
  };
  return { changeCount, isWatched, toggle };
}

async function readWatchedIds(): Promise<ReadonlySet<string>> {
  const { entries } = await tavrek.terminal.watchlist({ action: "list" });
  return new Set(entries?.map(({ conditionId }) => conditionId));
}
