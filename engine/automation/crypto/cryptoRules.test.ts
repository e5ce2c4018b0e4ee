/*
 * Checks the engine's decisions as plain functions of settings and figures, without a world or a
 * clock. Each table starts from the default settings and one fixed situation and changes only what
 * its row is about, so a failing row points to a single rule. The tables follow a bet's course:
 * whether to enter, at which hours, how large, and when to get out. The indicators that feed the
 * entry rules come last.
 */
import { expect, test } from "vitest";
import { type AppConfig, defaultConfig } from "#model/config/appConfig";
import { decideEntry, isInsideHours } from "./entryDecision";
import { findExit } from "./exitRules";
import { readMacd, readRsi } from "./indicators";
import { sizeBet } from "./sizeBet";
import type { WindowReading } from "./windowReading";

/** Up stands at 95 to 96 cents, 5 minutes before the close. */
const reading = {
  minsLeft: 5,
  hourUtc: 14,
  upProb: 0.955,
  favorite: "up",
  modelSide: "up",
  modelProb: 0.99,
  edgeNetCents: 2.4,
  deltaPct: 0.002,
  bookImbalance: 0.1,
  rsi: 64,
  macdHist: 1.5,
  upAsk: 0.96,
  downAsk: 0.05,
  // Gives the same asks as `upAsk` and `downAsk`, but in cents. A row that changes `downAsk`
  // doesn't change this quote, which stays at 5.
  quote: (side: string) => ({ askCents: side === "up" ? 96 : 5 }),
};

/**
 * Shared by the rows that let the model choose the side in place of the favorite.
 */
const model = { crypto15mDirectionMode: "model" } as const;

/**
 * A list means that these sides are bought, a text that the entry is refused for this reason. The
 * figures lie close to the limits: a favorite at 0.955 just misses a floor of 0.96. A pair at 96 +
 * 5 = 101 cents costs more than the 100 it pays, while 96 + 3 = 99 leaves a cent.
 */
const entries: [what: string, config: Partial<AppConfig>, changes: object, expected: string[] | string][] = [
  ["a late, clear favorite", {}, {}, ["up"]],
  ["the same too early", { crypto15mTimeDelayMin: 4 }, {}, "too early in the window"],
  ["a favorite below the floor", { crypto15mEntryThreshold: 0.96 }, {}, "favorite below your floor"],
  ["a favorite above the cap", { crypto15mEntryMax: 0.95 }, {}, "above your cap"],
  ["a price that stood still", { crypto15mMinDeltaPct: 0.005 }, {}, "the price has hardly moved"],
  ["the other side when fading", { crypto15mDirectionMode: "contrarian" }, {}, ["down"]],
  ["order flow against it", { crypto15mImbalanceGate: true }, {}, "order flow doesn't back it"],
  ["weak momentum", { crypto15mMinRsi: 65 }, {}, "RSI too weak"],
  [
    "strong momentum downwards",
    { crypto15mMinRsi: 65, crypto15mMinMacdHist: 1 },
    { favorite: "down", upProb: 0.04, rsi: 30, macdHist: -2 },
    ["down"],
  ],
  ["a sure model", model, {}, ["up"]],
  ["a model that claims too much", model, { edgeNetCents: 40 }, "the book disagrees too much"],
  [
    "the same in the final minute, near-certain",
    model,
    { edgeNetCents: 40, minsLeft: 0.8, modelProb: 0.999 },
    ["up"],
  ],
  ["a sure model in the final minute", model, { minsLeft: 0.8 }, "the model isn't sure enough"],
  ["an unsure model", model, { modelProb: 0.9 }, "the model isn't sure enough"],
  ["a dear pair", { ...model, crypto15mPairedMode: true }, {}, "the pair costs too much"],
  ["a cheap pair", { ...model, crypto15mPairedMode: true }, { downAsk: 0.03 }, ["up", "down"]],
  [
    "a pair with one side above the cap",
    { ...model, crypto15mPairedMode: true, crypto15mEntryMax: 0.95 },
    { downAsk: 0.03 },
    "above your cap",
  ],
  [
    "a pair in the final minute, which is off",
    { ...model, crypto15mPairedMode: true, crypto15mModelFinalMinute: false },
    { downAsk: 0.03, minsLeft: 0.8 },
    "final minute",
  ],
  [
    "custom rules in place of the timing",
    {
      crypto15mUseRules: true,
      crypto15mTimeDelayMin: 1,
      crypto15mRules: [{ field: "rsi", op: "<", value: 70 }],
    },
    {},
    ["up"],
  ],
  [
    "custom rules, one of them not met",
    {
      crypto15mUseRules: true,
      crypto15mRules: [
        { field: "rsi", op: "<", value: 70 },
        { field: "minsLeft", op: ">=", value: 6 },
      ],
    },
    {},
    "custom rules not met",
  ],
];

test.each(entries)("entry: %s", (_, config, changes, expected) => {
  // The cast is needed because the fixed reading has only some of the fields of a real one.
  const decision = decideEntry({ ...reading, ...changes } as unknown as WindowReading, {
    ...defaultConfig,
    ...config,
  });
  // A refusal puts its reason first, so a row that expected sides fails with the text that
  // explains why.
  expect(decision.reason ?? decision.sides).toEqual(expected);
});

// The start hour belongs to the trading hours and the end hour doesn't: 8 to 16 is closed at 16. A
// start after the end runs over midnight, so 22 to 6 is open at 23 and closed at 6. Equal hours
// mean the whole day, with 24 taken as 0.
test.each([
  [0, 24, 5, true],
  [24, 0, 5, true],
  [7, 7, 5, true],
  [8, 16, 16, false],
  [22, 6, 23, true],
  [22, 6, 6, false],
])("trading from %i to %i at %i: %s", (start, end, hour, isOpen) => {
  const hours = { crypto15mHoursStartUtc: start, crypto15mHoursEndUtc: end };
  expect(isInsideHours({ ...defaultConfig, ...hours }, hour)).toBe(isOpen);
});

// All rows have $100 and a price of 80 cents. A tenth of the balance is $10, which buys 12.5 and
// so 12 contracts; the whole balance buys 125; a largest loss of 4% is $4, or 5 contracts. Losing
// streaks raise 10 contracts to at most 40, and wins leave them alone.
test.each<[what: string, config: Partial<AppConfig>, streak: number, contracts: number, note: string]>([
  ["fixed", { crypto15mOrderSize: 12 }, 0, 12, ""],
  ["by balance", { crypto15mSizingMode: "balance_pct", crypto15mBalancePct: 0.1 }, 0, 12, ""],
  ["more than there is", { crypto15mOrderSize: 500 }, 0, 125, "Limited by your balance."],
  [
    "capped by the largest loss",
    { crypto15mOrderSize: 50, crypto15mMaxLossPct: 0.04 },
    0,
    5,
    "Limited by your largest loss per bet.",
  ],
  ["after two losses", { crypto15mOrderSize: 10, crypto15mStreakSizing: true }, -2, 14, ""],
  ["after many losses", { crypto15mOrderSize: 10, crypto15mStreakSizing: true }, -30, 40, ""],
  ["after wins", { crypto15mOrderSize: 10, crypto15mStreakSizing: true }, 5, 10, ""],
  ["below the smallest order", { crypto15mSizingMode: "balance_pct", crypto15mBalancePct: 0.01 }, 0, 1, ""],
  [
    "raised to the smallest order",
    { crypto15mSizingMode: "balance_pct", crypto15mBalancePct: 0.01, crypto15mAutosizeToMinNotional: true },
    0,
    5,
    "",
  ],
])("size: %s", (_, config, streak, estContracts, note) => {
  const sizing = sizeBet({ ...defaultConfig, ...config }, 100, 80, streak);
  expect(sizing).toMatchObject({ estContracts, note });
  // The estimate is the bare price of the contracts: 12 of them cost $9.60.
  expect(sizing.estCostUsd).toBeCloseTo(estContracts * 0.8, 6);
});

// Reaching a limit exactly is enough: 90 cents less a fifth is 72, and 50 plus a fifth is 60.
// Targets and stops on the wrong side of the entry price don't apply, or such a bet would be sold
// as soon as it was bought.
test.each<
  [what: string, config: Partial<AppConfig>, entryCents: number, bidCents: number, reason: string | null]
>([
  ["held", {}, 95, 60, null],
  ["stopped", {}, 95, 40, "stop_loss"],
  ["a long shot has no stop above it", {}, 6, 4, null],
  ["down a fifth", { crypto15mStopLossPct: 0.2 }, 90, 72, "stop_loss"],
  ["at the target price", { crypto15mTakeProfit: 0.99 }, 95, 99, "take_profit"],
  ["up a fifth", { crypto15mTakeProfitPct: 0.2 }, 50, 60, "take_profit"],
  ["sold into strength", { crypto15mSellIntoStrength: true }, 60, 80, "take_profit"],
  ["bought above the strength target", { crypto15mSellIntoStrength: true }, 85, 90, null],
])("exit: %s", (_, config, entryCents, bidCents, reason) => {
  expect(findExit({ ...defaultConfig, ...config }, { entryCents, bidCents })).toBe(reason);
});

test("indicators follow the price", () => {
  // The steps grow from minute to minute. With equal steps the two averages behind the MACD would
  // settle at a fixed distance and its histogram would fade towards 0.
  const rising = Array.from({ length: 60 }, (_, minute) => 100 + minute ** 1.5);
  const falling = rising.toReversed();
  // Without a single fall the RSI stands at its upper end, and without a single rise at 0.
  expect(readRsi(rising)).toBe(100);
  expect(readRsi(falling)).toBe(0);
  expect(readMacd(rising)).toMatchObject({ cross: 0 });
  expect(readMacd(rising).histogram).toBeGreaterThan(0);
  // The series ends near 553, so a last price of 200 is a crash that pulls the MACD below its
  // signal line in one step. A cross is reported only for the step in which it happens, hence the
  // 0 above.
  expect(readMacd([...rising, 200])).toMatchObject({ cross: -1 });
});
