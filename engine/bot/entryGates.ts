import type { AppConfig } from "../../model/config/appConfig";
import type { EntryRule } from "../../model/config/entryRule";
import type { Signal } from "./signals";

type Gate = (signal: Signal, config: AppConfig) => boolean;

const DAY_MS = 86_400_000;

/** A signal is skipped for the first gate that is true; the words are what the user reads. */
const alwaysGates: [reason: string, isShut: Gate][] = [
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

const numberGates: [reason: string, isShut: Gate][] = [
  ["edge too small", (s, c) => s.edgePts < (s.source === "whale" ? c.minEdgePtsWhale : c.minEdgePtsMomentum)],
  [
    "confidence too low",
    (s, c) => s.confidence < (s.source === "whale" ? c.minConfidenceWhale : c.minConfidenceMomentum),
  ],
  ["entry price too low", (s, c) => s.priceCents < c.minEntryPriceCents],
  ["entry price too high", (s, c) => s.priceCents > c.maxEntryPriceCents],
];

/** Why the settings skip this signal, or null when they let it through. */
export function findShutGate(signal: Signal, config: AppConfig): string | null {
  const always = alwaysGates.find(([, isShut]) => isShut(signal, config));
  if (always) return always[0];
  if (config.useRules)
    return config.rules.every((rule) => meetsRule(signal, rule)) ? null : "custom rules not met";
  return numberGates.find(([, isShut]) => isShut(signal, config))?.[0] ?? null;
}

/** Null allows every category. */
function allows(categories: string[] | null, category: string): boolean {
  return categories === null || categories.includes(category);
}

function meetsRule(signal: Signal, { field, op, value }: EntryRule): boolean {
  const figures: Record<string, number> = {
    confidence: signal.confidence,
    edge: signal.edgePts,
    costCents: signal.priceCents,
  };
  const figure = figures[field];
  if (figure === undefined) return false;
  const tests = { ">=": figure >= value, "<=": figure <= value, ">": figure > value, "<": figure < value };
  return tests[op];
}
