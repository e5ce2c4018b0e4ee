/*
 * Keeps the figures of the provider health panel. Callers note each request with a key, and the
 * counter decides whether it would have gone out or come from a cache; the description then joins
 * the counts with fixed details per provider. A provider appears only once it has been asked.
 */
import type { ProviderHealth } from "#model/engine/terminalMarkets";
import type { World } from "../world/world";

export type PracticeProvider = "markets" | "books" | "trades" | "kalshi";

interface Count {
  calls: number;
  cacheHits: number;
  cacheMisses: number;
  /**
   * When each request last counted as a miss, by its cache key.
   */
  askedAt: Map<string, number>;
}

const CACHED_FOR_MS = 3000;
const CACHED_REQUESTS = 500;

const providers: Record<PracticeProvider, { host: string; purpose: string; latencyMs: number }> = {
  markets: {
    host: "practice/gamma",
    purpose: "Market lists and details (simulated, no host)",
    latencyMs: 38,
  },
  books: { host: "practice/clob", purpose: "Order books and prices (simulated, no host)", latencyMs: 21 },
  trades: { host: "practice/data-api", purpose: "Trades and holders (simulated, no host)", latencyMs: 44 },
  kalshi: {
    host: "practice/kalshi",
    purpose: "The same question elsewhere (simulated, no host)",
    latencyMs: 61,
  },
};

/** Counts what the terminal asks, as if each provider were a host of its own. */
export function createProviderCounter(world: World) {
  const counts = new Map<PracticeProvider, Count>();

  return {
    /** `cacheKey` identifies the request: a repeat soon after counts as served from the cache. */
    note(provider: PracticeProvider, cacheKey: string): void {
      if (world.config.terminalOfflineMode) return;
      const count = counts.get(provider) ?? { calls: 0, cacheHits: 0, cacheMisses: 0, askedAt: new Map() };
      counts.set(provider, count);
      // A hit does not renew the time: requests at 0, 2 and 4 seconds count as miss, hit, miss. A
      // new key falls back to time zero and so misses.
      if (world.now() - (count.askedAt.get(cacheKey) ?? 0) < CACHED_FOR_MS) {
        count.cacheHits += 1;
        return;
      }
      count.cacheMisses += 1;
      count.calls += 1;
      // Keeps the map bounded by forgetting all keys at once. The totals stay, but the next repeat
      // counts as a miss.
      if (count.askedAt.size >= CACHED_REQUESTS) count.askedAt.clear();
      count.askedAt.set(cacheKey, world.now());
    },
    describe: (): ProviderHealth => ({
      providers: [...counts].map(([provider, { calls, cacheHits, cacheMisses }]) => ({
        ...providers[provider],
        calls,
        errors: 0,
        cacheHits,
        cacheMisses,
        parkedUntil: null,
      })),
      offline: world.config.terminalOfflineMode,
      fetchedAt: world.nowIso(),
    }),
  };
}
