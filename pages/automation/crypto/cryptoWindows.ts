import { configWords, findWord } from "#model/config/configWords";
import type { CryptoInterval } from "#model/config/cryptoEngineDefaults";

export const cryptoIntervalLabels: Record<CryptoInterval, string> = {
  "5m": "5 min",
  "15m": "15 min",
  hourly: "1 hour",
  "4h": "4 hours",
};

export const cryptoWindows = configWords.crypto15mInterval.map((id) => ({
  id,
  label: cryptoIntervalLabels[id],
}));

/** The window that a configuration or a patch trades. What is no window counts as 15 minutes. */
export function cryptoIntervalOf(
  patch: { crypto15mInterval?: string } | null | undefined,
  fallback?: string,
): CryptoInterval {
  return findWord("crypto15mInterval", patch?.crypto15mInterval ?? fallback) ?? "15m";
}
