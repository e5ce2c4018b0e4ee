import type { AppConfig } from "#model/config/appConfig";
import { DAY_MS } from "../world/time";
import { meetsRule } from "./meetsRule";
import type { Signal } from "./signals";

/** What the gates look at: a new signal at its price, or an entry that rests at its own. */
export type Offer = Pick<Signal, "at" | "source" | "market" | "priceCents" | "confidence" | "edgePts">;

type Gate = (offer: Offer, config: AppConfig) => boolean;

/** A signal is skipped for the first gate that is true; the words are what the user reads. */
const alwaysGates: [reason: string, blocks: Gate][] = [
  ["source switched off", ({ source }, c) => !(source === "whale" ? c.tradeWhales : c.tradeMomentum)],
  ["category not allowed", ({ market }, c) => !allows(c.allowedCategories, market.category)],
  [
    "category not allowed for this source",
    ({ market, source }, c) =>
      !allows(source === "whale" ? c.allowedWhaleCategories : c.allowedMomentumCategories, market.category),
  ],
  [
    "signal type not allowed",
    ({ source }, c) => source === "momentum" && !c.allowedMomentumSignalTypes.includes("trade_cluster"),
  ],
  [
    "resolves too late",
    ({ market, at }, c) => c.maxResolutionDays > 0 && market.closesAt - at > c.maxResolutionDays * DAY_MS,
  ],
];

const numberGates: [reason: string, blocks: Gate][] = [
  ["edge too small", (s, c) => s.edgePts < (s.source === "whale" ? c.minEdgePtsWhale : c.minEdgePtsMomentum)],
  [
    "confidence too low",
    (s, c) => s.confidence < (s.source === "whale" ? c.minConfidenceWhale : c.minConfidenceMomentum),
  ],
  ["entry price too low", (s, c) => s.priceCents < c.minEntryPriceCents],
  ["entry price too high", (s, c) => s.priceCents > c.maxEntryPriceCents],
];

/** Why the settings skip this signal, or null when they let it through. */
export function findSkipReason(signal: Offer, config: AppConfig): string | null {
  const always = alwaysGates.find(([, blocks]) => blocks(signal, config));
  if (always) return always[0];
  if (config.useRules) {
    const figures = listFigures(signal);
    // No rules let nothing through.
    const areMet =
      config.rules.length > 0 && config.rules.every((rule) => meetsRule(rule, figures[rule.field]));
    return areMet ? null : "custom rules not met";
  }
  return numberGates.find(([, blocks]) => blocks(signal, config))?.[0] ?? null;
}

/**
 * The highest limit, up to this one, at which the settings allow every price that the order could pay. They allow the
 * signal's own.
 */
export function capLimit(signal: Offer, config: AppConfig, limitCents: number): number {
  let cents = limitCents;
  while (cents > signal.priceCents && findSkipReason({ ...signal, priceCents: cents }, config)) cents -= 1;
  return Math.max(cents, signal.priceCents);
}

/** Null allows every category. */
function allows(categories: string[] | null, category: string): boolean {
  return categories === null || categories.includes(category);
}

/** By the names that custom rules have for them. */
function listFigures({ confidence, edgePts, priceCents }: Offer): Record<string, number> {
  return { confidence, edge: edgePts, costCents: priceCents };
}
