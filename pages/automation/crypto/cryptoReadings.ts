import { tavrek } from "#ui/bridge";
import { type EngineDataOptions, useEngineData } from "#ui/shell/store/useEngineData";

const cryptoPollMs = 2500;

/** The running windows of all coins. */
export function useCryptoMarkets(options?: EngineDataOptions) {
  return useEngineData(["cryptoMarkets"], async () => cryptoApi().snapshot(), {
    everyMs: cryptoPollMs,
    ...options,
  });
}

/** What the crypto engine does now, and its bets. */
export function useCryptoStatus(options?: EngineDataOptions) {
  return useEngineData(["cryptoStatus"], async () => cryptoApi().status(), {
    everyMs: cryptoPollMs,
    ...options,
  });
}

function cryptoApi() {
  const { crypto15m } = tavrek;
  if (!crypto15m) throw new Error("15m crypto API unavailable (restart the app after this update).");
  return crypto15m;
}
