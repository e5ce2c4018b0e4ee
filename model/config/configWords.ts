import { aiProviderIds } from "../ai/aiProviderId";

/**
 * The words of every setting that has a choice, in the order in which pages show them. Its type, its options and the
 * check of what is stored or sent follow from them.
 */
export const configWords = {
  /** Of the balance, or a fixed number. */
  sizingMode: ["percent", "contracts"],
  orderStyle: ["limit_cross", "limit_mid", "market"],
  /** The series of up/down markets, by the length of their windows. */
  crypto15mInterval: ["5m", "15m", "hourly", "4h"],
  crypto15mDirectionMode: ["favorite", "contrarian", "model"],
  /** "fixed" is a number of contracts. */
  crypto15mSizingMode: ["fixed", "balance_pct"],
  /** Rest at the bid, or cross the spread. */
  crypto15mEntryStyle: ["maker", "taker"],
  /** Which markets are quoted. */
  perpsSelectMode: ["rewards", "volume", "manual"],
  /** "fixed" is an amount in US dollars. */
  copySizingMode: ["fixed", "balance_pct"],
  aiProvider: aiProviderIds,
  accountMode: ["paper", "live"],
  /** What agents may trade. */
  mcpTradeMode: ["off", "paper", "live"],
} as const;

export type WordKey = keyof typeof configWords;

export type ConfigWord<Key extends WordKey> = (typeof configWords)[Key][number];

/** The word of this setting that a value is; null when it is none. */
export function findWord<Key extends WordKey>(key: Key, value: unknown): ConfigWord<Key> | null {
  const words: readonly ConfigWord<Key>[] = configWords[key];
  return words.find((word) => word === value) ?? null;
}
