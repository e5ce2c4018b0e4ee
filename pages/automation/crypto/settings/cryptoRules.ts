/*
 * Holds the vocabulary of custom crypto entry rules and a few worked rule sets that use it. Each
 * field ties the key a rule stores to a label for the reader and a starting value, and the rules
 * of the examples refer to fields by those same keys. A key renamed in one place must therefore be
 * renamed in the other, and in rules already stored. The labels carry the scale of each value,
 * which a rule has to follow: 0.9 for a price, but 2 for an edge in cents.
 */
import type { EntryRule } from "#model/config/entryRule";
import type { RuleField } from "#ui/kit/rules/RuleConditionsEditor";

/**
 * The blurb states in words what the rules test, thresholds included, so a changed value needs a
 * changed blurb.
 */
export interface RuleSetExample {
  id: string;
  name: string;
  blurb: string;
  rules: EntryRule[];
}

/** What a custom entry rule can test. A new condition starts with the first. */
export const cryptoRuleFields: readonly RuleField[] = [
  { key: "favoritePrice", label: "Favorite price (0–1)", dflt: 0.9 },
  { key: "entryCost", label: "Entry cost (0–1)", dflt: 0.9 },
  { key: "upProb", label: "Up probability (0–1)", dflt: 0.5 },
  { key: "bookImbalance", label: "Order-flow imbalance (−1…1)", dflt: 0.3 },
  { key: "arbEdgeCents", label: "Arb edge (¢)", dflt: 2 },
  { key: "deltaPct", label: "Underlying move % / vol (0–1)", dflt: 0 },
  { key: "minsLeft", label: "Minutes to close", dflt: 8 },
  { key: "hourUtc", label: "Hour of day (UTC, 0–23)", dflt: 13 },
  { key: "peersAgree", label: "Peer agreement (0–1)", dflt: 0.6 },
  { key: "marketBias", label: "Market up-bias (−1…1)", dflt: 0 },
  { key: "macd", label: "MACD line (underlying, scales w/ price)", dflt: 0 },
  { key: "macdSignal", label: "MACD signal line (underlying)", dflt: 0 },
  { key: "macdHist", label: "MACD histogram (underlying)", dflt: 0 },
  { key: "macdCross", label: "MACD cross (+1 up / −1 down)", dflt: 1 },
  { key: "rsi", label: "RSI (underlying, 0–100)", dflt: 70 },
  { key: "deltaSignedPct", label: "Signed move from open (fraction)", dflt: 0 },
  { key: "upAsk", label: "Up token ask (0–1)", dflt: 0.9 },
  { key: "downAsk", label: "Down token ask (0–1)", dflt: 0.9 },
  { key: "sigma1m", label: "1-min realized vol (fraction)", dflt: 0.001 },
  { key: "modelProb", label: "Model P(up) (0–1)", dflt: 0.97 },
  { key: "edgeNetCents", label: "Model net edge (¢)", dflt: 2 },
];

/**
 * Bounds differ in strictness: with upProb at 0.55 and minsLeft at 6 the first example still
 * passes, but a macdHist of exactly 0 fails. Testing the histogram against 0 asks just for its
 * sign, so the rule works for an asset at any price level.
 */
export const cryptoRuleSetExamples: readonly RuleSetExample[] = [
  {
    id: "macd-up-momentum",
    name: "MACD up-momentum (longs)",
    blurb:
      "Enter Up only when Up is favored (upProb ≥ 0.55) and the underlying’s 1-min MACD is bullish (histogram > 0), in the last 6 minutes. A trend-confirmation long. Best on the 15-min window (on 5-min, “≤6 min” covers the whole window — lower it). Use with Direction = favorite; lower Favorite≥ so the rule, not the floor, drives.",
    rules: [
      { field: "upProb", op: ">=", value: 0.55 },
      { field: "macdHist", op: ">", value: 0 },
      { field: "minsLeft", op: "<=", value: 6 },
    ],
  },
  {
    id: "fav-not-overbought",
    name: "Strong favorite, not overbought",
    blurb:
      "Buy strong favorites (≥ 0.92) but skip when the underlying RSI is extended (≥ 78) — a crude exhaustion filter to avoid chasing a stretched move into settlement.",
    rules: [
      { field: "favoritePrice", op: ">=", value: 0.92 },
      { field: "rsi", op: "<=", value: 78 },
    ],
  },
];
