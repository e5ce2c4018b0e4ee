/*
 * Decides whether a window is worth a bet under the current settings, and on which side. The
 * settings name a strategy, the strategy picks a side, and a row of gates is then tested against
 * the reading for that side. The first gate that blocks ends the search and its text becomes the
 * reason shown to the user, so the order of the gates decides which of several reasons is seen.
 * Custom rules, when used, come after the gates. Nothing is kept between calls: the same reading
 * and settings give the same decision.
 */
import type { AppConfig } from "#model/config/appConfig";
import type { CryptoSide } from "#model/engine/crypto";
import { meetsRule } from "../../bot/meetsRule";
import { oppositeOf, type WindowReading } from "./windowReading";

export interface EntryDecision {
  /** What to buy: one side, or both as a pair. */
  sides: CryptoSide[];
  /** Why nothing is bought, in words for the user; null when something is. */
  reason: string | null;
}

/**
 * The test returns true to stop the bet, not to let it pass. The reason is shown as it stands.
 */
type Gate = [
  reason: string,
  blocks: (reading: WindowReading, config: AppConfig, side: CryptoSide) => boolean,
];

type Strategy = "favorite" | "contrarian" | "model" | "paired";

/** The readings that a custom entry rule can test. */
const ruleFields = [
  "favoritePrice",
  "entryCost",
  "upProb",
  "bookImbalance",
  "arbEdgeCents",
  "deltaPct",
  "minsLeft",
  "hourUtc",
  "peersAgree",
  "marketBias",
  "macd",
  "macdSignal",
  "macdHist",
  "macdCross",
  "rsi",
  "deltaSignedPct",
  "upAsk",
  "downAsk",
  "sigma1m",
  "modelProb",
  "edgeNetCents",
] as const satisfies (keyof WindowReading)[];

/**
 * These hold for every strategy, with custom rules or without. Figures are turned toward the side
 * first: for a bet on down, an RSI of 30 counts as 50 + 20 = 70. A minimum of 0 switches the RSI
 * or MACD gate off.
 */
const confirmations: Gate[] = [
  ["outside the trading hours", (reading, config) => !isInsideHours(config, reading.hourUtc)],
  [
    "order flow doesn't back it",
    (reading, c, side) =>
      c.crypto15mImbalanceGate && lean(side, reading.bookImbalance) < c.crypto15mImbalanceGateMin,
  ],
  [
    "RSI too weak",
    (reading, c, side) => c.crypto15mMinRsi > 0 && 50 + lean(side, reading.rsi - 50) < c.crypto15mMinRsi,
  ],
  [
    "MACD too weak",
    (reading, c, side) => c.crypto15mMinMacdHist > 0 && lean(side, reading.macdHist) < c.crypto15mMinMacdHist,
  ],
];

/** Custom rules take the place of these. */
const timing: Gate[] = [
  ["too early in the window", (reading, config) => reading.minsLeft > config.crypto15mTimeDelayMin],
  [
    "the price has hardly moved",
    (reading, { crypto15mMinDeltaPct: leastPct }) => leastPct > 0 && reading.deltaPct < leastPct,
  ],
];

/**
 * The floor looks at the favorite and the cap at the side to be bought. A contrarian bet therefore
 * still needs a strong favorite: an up probability of 0.1 counts as 0.9, though it is up that gets
 * bought.
 */
const floorAndCap: Gate[] = [
  [
    "favorite below your floor",
    ({ upProb }, config) => Math.max(upProb, 1 - upProb) < config.crypto15mEntryThreshold,
  ],
  [
    "above your cap",
    (reading, config, side) => reading.quote(side).askCents > config.crypto15mEntryMax * 100,
  ],
];

/** Three sigma: what the model has to be sure of in the final minute. */
const NEAR_CERTAIN = 0.9985;

/**
 * Only the model and the paired strategy have this gate, and the setting for the final minute
 * lifts it for both.
 */
const finalMinute: Gate = [
  "final minute",
  ({ minsLeft }, config) => minsLeft <= 1 && !config.crypto15mModelFinalMinute,
];

/**
 * In the final minute the model needs the higher of its own minimum and the near-certain one: a
 * minimum of 0.9 becomes 0.9985. The limit on the gap to the book no longer applies then. The asks
 * of a pair are in dollars, so their sum is multiplied by 100 before it is compared with a limit
 * in cents.
 */
const strategyGates: Record<Strategy, Gate[]> = {
  favorite: floorAndCap,
  contrarian: floorAndCap,
  model: [
    [
      "the model isn't sure enough",
      ({ modelProb, minsLeft }, { crypto15mModelMinProb: leastProb }) =>
        Math.max(modelProb, 1 - modelProb) < Math.max(leastProb, minsLeft <= 1 ? NEAR_CERTAIN : 0),
    ],
    ["edge too small", ({ edgeNetCents }, config) => edgeNetCents < config.crypto15mModelMinEdgeCents],
    [
      "the book disagrees too much",
      ({ minsLeft, edgeNetCents }, { crypto15mModelMaxBookGapCents: mostCents }) =>
        mostCents > 0 && minsLeft > 1 && edgeNetCents > mostCents,
    ],
    finalMinute,
    [
      "above your cap",
      (reading, config, side) => reading.quote(side).askCents > config.crypto15mEntryMax * 100,
    ],
  ],
  paired: [
    [
      "the pair costs too much",
      ({ upAsk, downAsk }, config) => (upAsk + downAsk) * 100 > config.crypto15mPairedMaxCombinedCents,
    ],
    finalMinute,
    ["above your cap", ({ upAsk, downAsk }, config) => Math.max(upAsk, downAsk) > config.crypto15mEntryMax],
  ],
};

/** As the pages show them. Bets on the favorite are the plain ones. */
export const strategyNames: Record<Strategy, string | null> = {
  favorite: null,
  contrarian: "contrarian",
  model: "sniper",
  paired: "paired",
};

/**
 * Pairing counts only together with the model direction; with any other direction the setting has
 * no effect.
 */
export function strategyOf({ crypto15mDirectionMode, crypto15mPairedMode }: AppConfig): Strategy {
  return crypto15mDirectionMode === "model" && crypto15mPairedMode ? "paired" : crypto15mDirectionMode;
}

/** Whether the settings would buy at this moment. */
export function decideEntry(reading: WindowReading, config: AppConfig): EntryDecision {
  const strategy = strategyOf(config);
  const side = pickSide(strategy, reading);
  // Custom rules replace only the timing gates. Those of the strategy and the confirmations still
  // have to pass before a rule is looked at.
  const gates = [...(config.crypto15mUseRules ? [] : timing), ...strategyGates[strategy], ...confirmations];
  const shut = gates.find(([, blocks]) => blocks(reading, config, side));
  if (shut) return { sides: [], reason: shut[0] };
  const { crypto15mUseRules: usesRules, crypto15mRules: rules } = config;
  // No rules let nothing through.
  const areMet = rules.length > 0 && rules.every((rule) => meetsRule(rule, readFigure(reading, rule.field)));
  if (usesRules && !areMet) return { sides: [], reason: "custom rules not met" };
  return { sides: strategy === "paired" ? ["up", "down"] : [side], reason: null };
}

/** The same hour twice, like 0 to 24, is the whole day. */
export function isInsideHours(config: AppConfig, hourUtc: number): boolean {
  // The end hour is outside. From 22 to 6 the range runs over midnight, so 23 and 5 are inside and
  // 6 is not.
  const [start, end] = [config.crypto15mHoursStartUtc % 24, config.crypto15mHoursEndUtc % 24];
  if (start === end) return true;
  return start < end ? hourUtc >= start && hourUtc < end : hourUtc >= start || hourUtc < end;
}

/**
 * A pair gets the model's side as well. It buys both sides in the end, but the confirmations need
 * one side to be judged for.
 */
function pickSide(strategy: Strategy, reading: WindowReading): CryptoSide {
  if (strategy === "favorite") return reading.favorite;
  return strategy === "contrarian" ? oppositeOf(reading.favorite) : reading.modelSide;
}

/** Turns a figure that favors up into one that favors the side. */
function lean(side: CryptoSide, figure: number): number {
  return side === "up" ? figure : -figure;
}

/**
 * Only the listed fields can be read. Any other name in a rule gives undefined instead of reaching
 * into the reading.
 */
function readFigure(reading: WindowReading, field: string): number | undefined {
  const known = ruleFields.find((name) => name === field);
  return known && reading[known];
}
