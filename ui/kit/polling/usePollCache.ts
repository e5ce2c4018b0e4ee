import { useEffect } from "react";
import type { Store } from "#ui/state/store";
import type { PolledData } from "./usePolledData";

/**
 * Lets polled data outlive a visit to its page: every reply goes into `cache`, a module-level store, and the cached
 * one shows while there is no newer. `usePollCache(boardCache, usePolledData(readBoard, 5000))`.
 */
export function usePollCache<Data>(cache: Store<Data | null>, polled: PolledData<Data>): PolledData<Data> {
  useEffect(() => {
    if (polled.data !== null) cache.set(polled.data);
  }, [cache, polled.data]);
  const data = polled.data ?? cache.getSnapshot();
  return { ...polled, data, loading: polled.loading && data === null };
}
