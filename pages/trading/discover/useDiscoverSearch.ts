/*
 * Searches markets for a text while it is being typed and returns the state of that search. Each
 * new text cancels the previous timer and disowns its request, then waits 220 ms before it asks
 * for up to 40 results.
 */
import { useEffect, useState } from "react";
import type { DiscoverResult } from "../../../model/engine/terminalMarkets";
import { tavrek } from "../../../ui/bridge";
import { friendlyError } from "../../../ui/kit/toasts/friendlyError";

export interface DiscoverSearch {
  /** That of an earlier text until the newest is answered. */
  result: DiscoverResult | null;
  /** Why the newest text has no result. */
  error: string | null;
  isPending: boolean;
}

const TYPING_PAUSE_MS = 220;
const MAX_RESULTS = 40;
const noSearch: DiscoverSearch = { result: null, error: null, isPending: false };

export function useDiscoverSearch(text: string): DiscoverSearch {
  const [search, setSearch] = useState(noSearch);

  useEffect(() => {
    if (text.trim() === "") {
      setSearch(noSearch);
      return;
    }
    let isCurrent = true;
    const settle = (change: Partial<DiscoverSearch>) => {
      // Clearing the timer can't call back a request already sent, so its late answer is dropped
      // here.
      if (isCurrent) setSearch((search) => ({ ...search, ...change, isPending: false }));
    };
    const timer = setTimeout(() => {
      tavrek.terminal.search({ query: text, limit: MAX_RESULTS }).then(
        (result) => settle({ result }),
        (error: unknown) => settle({ error: friendlyError(error) }),
      );
    }, TYPING_PAUSE_MS);
    // Clears the old error but keeps the old result, so the list doesn't go blank between two
    // texts.
    setSearch((search) => ({ ...search, error: null, isPending: true }));
    return () => {
      isCurrent = false;
      clearTimeout(timer);
    };
  }, [text]);

  return search;
}
