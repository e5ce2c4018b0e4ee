import { type CryptoInterval, cryptoIntervals } from "#model/config/cryptoEngineDefaults";

export const cryptoIntervalLabels: Record<CryptoInterval, string> = {
  "5m": "5 min",
  "15m": "15 min",
  hourly: "1 hour",
  "4h": "4 hours",
};

export const cryptoWindows = cryptoIntervals.map((id) => ({ id, label: cryptoIntervalLabels[id] }));

/** The window that a configuration or a patch trades. What is no window counts as 15 minutes. */
export function cryptoIntervalOf(
  patch: { crypto15mInterval?: string } | null | undefined,
  fallback?: string,
): CryptoInterval {
  const named = patch?.crypto15mInterval ?? fallback;
  return cryptoIntervals.find((interval) => interval === named) ?? "15m";
}
