import { useEffect, useState } from "react";
import type { DiscoverResult } from "#model/engine/terminalMarkets";
import { tavrek } from "#ui/bridge";
import { friendlyError } from "../toasts/friendlyError";

export interface MarketSearch {
  /** The previous query's result stays until the new one arrives. */
  result: DiscoverResult | null;
  /** Why the last query that was answered has no result. */
  error: string | null;
  isPending: boolean;
}

/** The newest answer, and the query that it belongs to. */
interface Answer extends Pick<MarketSearch, "result" | "error"> {
  query: string | null;
}

const TYPING_PAUSE_MS = 220;
const noAnswer: Answer = { query: null, result: null, error: null };

/** The exchange's markets that match, once the user stops typing. Shorter queries find nothing. */
export function useMarketSearch(query: string, limit: number, minLength = 1): MarketSearch {
  const [answer, setAnswer] = useState(noAnswer);
  const isSearchable = query.trim().length >= minLength;

  useEffect(() => {
    if (!isSearchable) {
      setAnswer(noAnswer);
      return;
    }
    let isCurrent = true;
    const settle = (change: Partial<Answer>) => {
      if (isCurrent) setAnswer((answer) => ({ ...answer, ...change, query }));
    };
    const timer = setTimeout(() => {
      tavrek.terminal.search({ query, limit }).then(
        (result) => settle({ result, error: null }),
        (error: unknown) => settle({ error: friendlyError(error) }),
      );
    }, TYPING_PAUSE_MS);
    return () => {
      isCurrent = false;
      clearTimeout(timer);
    };
  }, [query, limit, isSearchable]);

  // Derived: setting state at every key would exceed React's update limit when a long id is typed at once.
  const isPending = isSearchable && answer.query !== query;
  return { result: answer.result, error: answer.error, isPending };
}
