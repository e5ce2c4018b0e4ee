import { useCallback, useEffect, useRef, useState } from "react";
import type { WatchlistEntry } from "#model/engine/terminalMarkets";
import { tavrek } from "#ui/bridge";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import { useToast } from "#ui/kit/toasts/useToast";
import { useEngineRunning } from "#ui/shell/store/useEngineRunning";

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
  const isEngineRunning = useEngineRunning();
  const [watchedIds, setWatchedIds] = useState<ReadonlySet<string>>(new Set());
  const [changeCount, setChangeCount] = useState(0);
  const newestReading = useRef(0);

  const readList = useCallback(async () => {
    newestReading.current += 1;
    const reading = newestReading.current;
    const { entries } = await tavrek.terminal.watchlist({ action: "list" });
    if (reading === newestReading.current) setWatchedIds(new Set(entries?.map((entry) => entry.conditionId)));
  }, []);

  useEffect(() => {
    if (isEngineRunning) readList().catch(() => {});
  }, [isEngineRunning, readList]);

  const toggle = async ({ conditionId, title }: WatchlistEntry) => {
    const action = watchedIds.has(conditionId) ? "remove" : "add";
    try {
      if (!isEngineRunning) throw new Error("Backend not running");
      await tavrek.terminal.watchlist({ action, conditionId, title });
      setChangeCount((count) => count + 1);
      await readList();
    } catch (error) {
      toast.error(friendlyError(error));
    }
  };
  return { changeCount, isWatched: (conditionId) => watchedIds.has(conditionId), toggle };
}
