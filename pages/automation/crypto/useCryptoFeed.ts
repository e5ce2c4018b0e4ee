/*
 * Polls the crypto engine for its markets and its status every 2.5 seconds and hands both on as
 * one value. The cache is created once at module level, so callers of the hook share it.
 */
import type { Crypto15mSnapshot, Crypto15mStatus } from "#model/engine/crypto";
import { tavrek } from "#ui/bridge";
import type { Poll } from "#ui/kit/polling/usePolledData";
import { createLedgerCache } from "#ui/shell/store/ledgerCaches";
import { awaitBoth, useEngineFeed } from "../widgets/useEngineFeed";

export interface CryptoFeed {
  snapshot: Crypto15mSnapshot;
  status: Crypto15mStatus;
}

const cryptoPollMs = 2500;

export const cryptoFeedCache = createLedgerCache<CryptoFeed>();

/** The markets and the engine's status, always from the same poll. */
export function useCryptoFeed(): Poll<CryptoFeed> {
  return useEngineFeed(cryptoFeedCache, fetchFeed, cryptoPollMs);
}

async function fetchFeed(): Promise<CryptoFeed> {
  const { crypto15m } = tavrek;
  // Rejects the poll with a readable message instead of failing on a property of undefined.
  if (!crypto15m) throw new Error("15m crypto API unavailable (restart the app after this update).");
  const [snapshot, status] = await awaitBoth(crypto15m.snapshot(), crypto15m.status());
  return { snapshot, status };
}
