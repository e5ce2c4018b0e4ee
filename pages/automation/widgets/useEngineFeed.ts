import { useEffect } from "react";
import { usePollCache } from "#ui/kit/polling/usePollCache";
import type { Poll } from "#ui/kit/polling/usePolledData";
import { useLedgerData } from "#ui/shell/store/useLedgerData";
import type { Store } from "#ui/state/store";

/** Polls one request at a time, also while the window is hidden, and keeps the last reply for the next visit. */
export function useEngineFeed<Feed>(
  cache: Store<Feed | null>,
  fetchFeed: () => Promise<Feed>,
  periodMs: number,
): Poll<Feed> {
  const poll = useLedgerData(fetchFeed, 0);
  const { reload, invalidate } = poll;
  useEffect(() => {
    const timer = setInterval(reload, periodMs);
    return () => clearInterval(timer);
  }, [reload, periodMs]);
  return { ...usePollCache(cache, poll), invalidate };
}

/** Unlike `Promise.all`, fails only when both have ended, so that the next poll can't overlap the slower one. */
export async function awaitBoth<A, B>(first: Promise<A>, second: Promise<B>): Promise<[A, B]> {
  await Promise.allSettled([first, second]);
  return Promise.all([first, second]);
}
