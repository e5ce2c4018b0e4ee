/*
 * Turns a trade's free-text category into a cap color's key by ordered patterns, and its source
 * into a silk color by exact lookup; neither fails on missing or unknown text.
 */
import type { Maybe } from "#model/engine/maybe";

/** With the color of the jockey's cap. */
export const RACE_CATEGORIES = {
  Crypto: "#22D3EE",
  Sports: "#4ADE80",
  Politics: "#A78BFA",
  Economics: "#FBBF24",
  Financials: "#FB923C",
  Climate: "#60A5FA",
  Entertainment: "#F472B6",
  Other: "#CBD5E1",
};

export type RaceCategory = keyof typeof RACE_CATEGORIES;

export const SOURCE_SILKS = {
  whale: "#A855F7",
  momentum: "#EC4899",
  convergence: "#22D3EE",
  external: "#F59E0B",
  copy: "#34D399",
};

/** The first that matches wins. Each matches its category's own name. */
const categoryPatterns: [RegExp, RaceCategory][] = [
  [/weather|climate/i, "Climate"],
  [/financ|compan|stock/i, "Financials"],
  [/econ/i, "Economics"],
  [/sport/i, "Sports"],
  [/polit|election/i, "Politics"],
  [/crypto/i, "Crypto"],
  [/entertain|culture|music|film|tv/i, "Entertainment"],
];

/**
 * A Map finds only the listed keys, where a plain object would also answer to inherited names such
 * as "constructor".
 */
const silksBySource = new Map(Object.entries(SOURCE_SILKS));

export function raceCategory(text: Maybe<string>): RaceCategory {
  // Null is tested as "", which no pattern matches, so it ends as "Other".
  return categoryPatterns.find(([pattern]) => pattern.test(text ?? ""))?.[1] ?? "Other";
}

export function silkColor(source: Maybe<string>): string {
  return silksBySource.get(source ?? "") ?? SOURCE_SILKS.momentum;
}
