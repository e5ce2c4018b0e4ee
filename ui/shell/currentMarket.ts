import { useSyncExternalStore } from "react";

/** The condition id of the market that the terminal has open. */
type MarketId = string | null;

let currentMarket: MarketId = null;
const subscribers = new Set<() => void>();

export function setCurrentMarket(id: MarketId): void {
  if (id === currentMarket) return;
  currentMarket = id;
  for (const notify of [...subscribers]) notify();
}

export function useCurrentMarket(): MarketId {
  return useSyncExternalStore(subscribe, () => currentMarket);
}

function subscribe(notify: () => void): () => void {
  subscribers.add(notify);
  return () => void subscribers.delete(notify);
}
