import { useEffect } from "react";
import type { Crypto15mSnapshot, Crypto15mStatus } from "#model/engine/crypto";
import { tavrek } from "#ui/bridge";
import { usePollCache } from "#ui/kit/polling/usePollCache";
import type { Poll } from "#ui/kit/polling/usePolledData";
import { useEngineData } from "#ui/shell/store/useEngineData";
import { Store } from "#ui/state/store";

export interface CryptoFeed {
  snapshot: Crypto15mSnapshot;
  status: Crypto15mStatus;
}

export const cryptoPollMs = 2500;

export const cryptoFeedCache = new Store<CryptoFeed | null>(null);

/** The markets and the engine's status, always from the same poll, and kept for the next visit. */
export function useCryptoFeed(): Poll<CryptoFeed> {
  const poll = useEngineData(fetchFeed, 0);
  const { reload, invalidate } = poll;
  // A timer of its own, since this poll goes on while the window is hidden.
  useEffect(() => {
    const timer = setInterval(reload, cryptoPollMs);
    return () => clearInterval(timer);
  }, [reload]);
  return { ...usePollCache(cryptoFeedCache, poll), invalidate };
}

async function fetchFeed(): Promise<CryptoFeed> {
  const { crypto15m } = tavrek;
  if (!crypto15m) throw new Error("15m crypto API unavailable (restart the app after this update).");
  const requests = [crypto15m.snapshot(), crypto15m.status()] as const;
  // If one fails at once, the other is still in flight and must not be sent again.
  await Promise.allSettled(requests);
  const [snapshot, status] = await Promise.all(requests);
  return { snapshot, status };
}
