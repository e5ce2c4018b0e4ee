import { useEffect, useState } from "react";
import type { DiscoverResult } from "../../../model/engine/terminalMarkets";
import { tavrek } from "../../bridge";
import { friendlyError } from "../toasts/friendlyError";

export interface MarketSearch {
  /** That of an earlier query until the newest is answered. */
  result: DiscoverResult | null;
  /** Why the last query that was answered has no result. */
  error: string | null;
  isPending: boolean;
}

const TYPING_PAUSE_MS = 220;
const noSearch: MarketSearch = { result: null, error: null, isPending: false };

/** The exchange's markets that match, once the user stops typing. Shorter queries find nothing. */
export function useMarketSearch(query: string, limit: number, minLength = 1): MarketSearch {
  const [search, setSearch] = useState(noSearch);

  useEffect(() => {
    if (query.trim().length < minLength) {
      setSearch(noSearch);
      return;
    }
    let isCurrent = true;
    const settle = (change: Partial<MarketSearch>) => {
      if (isCurrent) setSearch((search) => ({ ...search, ...change, isPending: false }));
    };
    const timer = setTimeout(() => {
      tavrek.terminal.search({ query, limit }).then(
        (result) => settle({ result, error: null }),
        (error: unknown) => settle({ error: friendlyError(error) }),
      );
    }, TYPING_PAUSE_MS);
    setSearch((search) => ({ ...search, isPending: true }));
    return () => {
      isCurrent = false;
      clearTimeout(timer);
    };
  }, [query, limit, minLength]);

  return search;
}
