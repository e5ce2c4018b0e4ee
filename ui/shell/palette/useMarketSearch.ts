/*
 * Searches markets for a text that is being typed: each change restarts a timer, and only the last
 * query's answer reaches the state.
 */
import { useEffect, useState } from "react";
import type { MarketListing } from "../../../model/engine/terminalMarkets";
import { tavrek } from "../../bridge";

export interface MarketSearch {
  rows: MarketListing[];
  /** The answer to the current query is still to come. */
  isSearching: boolean;
}

const MIN_QUERY_LENGTH = 2;
const TYPING_PAUSE_MS = 220;
const MAX_ROWS = 12;

/**
 * Spaces at the ends don't count, so " a " is too short.
 */
export function isMarketQuery(query: string): boolean {
  return query.trim().length >= MIN_QUERY_LENGTH;
}

/** The exchange's markets that match, once the user stops typing. A search that fails finds none. */
export function useMarketSearch(query: string): MarketSearch {
  const [rows, setRows] = useState<MarketListing[]>([]);
  const [isSearching, setIsSearching] = useState(false);

  useEffect(() => {
    // Set before the timer starts, so the pause already counts as searching. Earlier rows stay
    // until the new answer replaces them.
    setIsSearching(isMarketQuery(query));
    if (!isMarketQuery(query)) {
      setRows([]);
      return;
    }
    let isCurrent = true;
    const timer = setTimeout(async () => {
      const found = await searchMarkets(query);
      if (!isCurrent) return;
      setRows(found);
      setIsSearching(false);
    }, TYPING_PAUSE_MS);
    // Clearing the timer stops a search that hasn't begun; `isCurrent` discards the answer of one
    // already on its way.
    return () => {
      isCurrent = false;
      clearTimeout(timer);
    };
  }, [query]);

  return { rows, isSearching };
}

async function searchMarkets(query: string): Promise<MarketListing[]> {
  try {
    const { rows } = await tavrek.terminal.search({ query, limit: MAX_ROWS });
    // An answer without rows counts as no match.
    return rows ?? [];
  } catch {
    return [];
  }
}
