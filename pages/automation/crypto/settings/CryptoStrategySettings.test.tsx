// @vitest-environment happy-dom
import { act, fireEvent, screen } from "@testing-library/react";
import { expect, it } from "vitest";
import type { ConfigPatch } from "#model/config/appConfig";
import type { CryptoSizing } from "#model/engine/crypto";
import { click, pageText, renderCryptoPage } from "../testing/renderCryptoPage";

/**
 * Matches the whole label, so "Stop-loss" does not also find "Stop-loss %". An absent knob gives
 * undefined, which lets this function serve as a filter predicate below.
 */
const findKnob = (label: string) =>
  screen
    .queryByText(label, { selector: ".tavrek-knob-name" })
    ?.parentElement?.querySelector<HTMLInputElement>("input, select");

/**
 * Goes through focus, change and blur as a user would. The blur sits in an async act so that the
 * updates it starts settle before the caller reads the field or the patches.
 */
async function enter(label: string, text: string) {
  const field = findKnob(label);
  if (!field) throw new Error(`There is no knob "${label}"`);
  field.focus();
  fireEvent.change(field, { target: { value: text } });
  await act(async () => field.blur());
  return field;
}

/**
 * Model knobs are drawn only in this direction mode, so rows that type into one pass this as their
 * configuration.
 */
const model = { crypto15mDirectionMode: "model" } as const;

// Typed text, stored value and shown text are separate columns because they differ: 93.4 is stored
// as 0.934, and an order size of 3 is raised to 5 in both places.
it.each<[label: string, typed: string, stored: ConfigPatch, shown: string, config?: ConfigPatch]>([
  ["Entry window", "9", { crypto15mTimeDelayMin: 5 }, "5", { crypto15mInterval: "5m" }],
  ["Entry window", "300", { crypto15mTimeDelayMin: 240 }, "240", { crypto15mInterval: "4h" }],
  ["Favorite ≥", "93.4", { crypto15mEntryThreshold: 0.934 }, "93.4"],
  ["Model certainty ≥", "99.85", { crypto15mModelMinProb: 0.9985 }, "99.85", model],
  ["Min move Δ", "0.05", { crypto15mMinDeltaPct: 0.0005 }, "0.05"],
  // Rounded, it would read 0, which means "hold to settlement".
  ["Stop-loss", "0.4", { crypto15mExitThreshold: 0.004 }, "0.4"],
  ["Stop-loss %", "12.6", { crypto15mStopLossPct: 0.13 }, "13"],
  ["Order size", "7.6", { crypto15mOrderSize: 8 }, "8"],
  ["Order size", "3", { crypto15mOrderSize: 5 }, "5", { crypto15mOrderSize: 10 }],
  ["On loss", "-30", { crypto15mStreakLossPct: -30 }, "-30", { crypto15mStreakSizing: true }],
  ["Min RSI", "55", { crypto15mMinRsi: 55, crypto15mIndicatorDetect: true }, "55"],
  ["Min RSI", "0", { crypto15mMinRsi: 0 }, "0", { crypto15mMinRsi: 55 }],
  ["Taker rebate tier", "18", { takerRebatePct: 18 }, "18"],
  ["Streak sizing", "true", { crypto15mStreakSizing: true }, "true"],
  // A minus sign must not switch a guard off.
  ["Daily loss limit", "-80", { crypto15mDailyLossLimit: -80 }, "80"],
  ["Lifetime loss limit", "-80", { crypto15mLifetimeLossLimitPct: 0.8 }, "80"],
  ["Lifetime limit $", "-80", { crypto15mLifetimeLossLimitUsd: 80 }, "80"],
  ["Stop-loss", "-80", { crypto15mExitThreshold: 0.8 }, "80"],
  ["Stop-loss %", "-80", { crypto15mStopLossPct: 0.8 }, "80"],
  ["Max loss / bet", "-80", { crypto15mMaxLossPct: 0.8 }, "80"],
  ["Max book gap", "-30", { crypto15mModelMaxBookGapCents: 30 }, "30", model],
])("%s entered as %s stores %o", async (label, typed, stored, shown, config) => {
  const { patches } = await renderCryptoPage({ pageMode: "advanced", config });
  expect((await enter(label, typed)).value).toBe(shown);
  // Compares the whole list, so one edit must send exactly one patch with no extra fields. Min RSI
  // at 55 must also switch detection on, while 0 must not.
  expect(patches).toEqual([stored]);
});

it("takes spot prices for live when the engine leaves out whether they are", async () => {
  await renderCryptoPage();
  // The match covers the full text, so a trailing " (down)" would make getByText throw and fail
  // the test.
  screen.getByText("spot: cryptocompare");
});

it.each<[config: ConfigPatch, shown: string[]]>([
  [{ crypto15mPairedMode: true }, ["Entry markup", "Order size"]],
  [{ ...model, crypto15mEntryStyle: "maker" }, ["Min net edge", "Cancel unfilled", "Order size"]],
  [
    {
      ...model,
      crypto15mPairedMode: true,
      crypto15mSellIntoStrength: true,
      crypto15mSizingMode: "balance_pct",
    },
    ["Min net edge", "Pair cost ≤", "Strength target", "Entry markup", "Per bet"],
  ],
])("shows only the knobs that apply to %o", async (config, shown) => {
  await renderCryptoPage({ pageMode: "advanced", config });
  // Filtering keeps this order and toEqual checks it, so the expected lists above must follow it
  // too.
  const conditional = [
    "Min net edge",
    "Pair cost ≤",
    "Strength target",
    "Cancel unfilled",
    "Entry markup",
    "Per bet",
    "Order size",
    "Streak cap",
  ];
  expect(conditional.filter(findKnob)).toEqual(shown);
});

it("resets the entry to a maker's and spares sizing, limits, model and rules", async () => {
  // None of these keys appears in cryptoDefaults; adding one there would make this test fail.
  const spared = {
    crypto15mOrderSize: 20,
    crypto15mMaxConcurrent: 2,
    crypto15mDailyLossLimit: -5,
    crypto15mTakeProfit: 0.9,
    crypto15mModelMinProb: 0.9985,
    crypto15mUseRules: true,
  };
  // Starting in the model direction makes the change to "favorite" visible.
  const { config } = await renderCryptoPage({ config: { ...spared, ...model } });
  await click("Reset");
  expect(config()).toMatchObject({
    ...spared,
    crypto15mDirectionMode: "favorite",
    crypto15mEntryStyle: "maker",
  });
});

it.each(["Reset", "Paired + Tilt", "Turn rules off", "1 hour"])("shows why %s failed", async (button) => {
  const update = () => Promise.reject(new Error("The disk is full."));
  // Rules are on because the "Turn rules off" button is drawn only then.
  await renderCryptoPage({ config: { crypto15mUseRules: true }, answers: { config: { update } } });
  await click(button);
  expect(pageText()).toContain("The disk is full.");
  // The button must be usable again after a failure, so that the user can retry.
  expect(screen.getByRole<HTMLButtonElement>("button", { name: button }).disabled).toBe(false);
});

// Every row is priced at 97¢. In the 4-contract row, 0.25% of $1,711 is about $4.28, which pays
// for 4 contracts and not 5.
it.each<[contracts: number, orderSize: number, balance: number, warning: string | null, shares?: object]>([
  [0, 10, 3, null],
  [5, 10, 5, null],
  [3, 10, 3, "Your $3.00 balance only funds 3 contracts at ~97¢"],
  [3, 3, 3, "Raise your order size"],
  [3, 10, 0, "Raise your order size"],
  [4, 5, 1711, "“Max loss / bet” at 0.3% of your balance only funds 4 contracts", { maxLossPct: 0.0025 }],
  [
    3,
    5,
    1711,
    "“Per bet” at 0.2% of your balance",
    { mode: "balance_pct", balancePct: 0.002, maxLossPct: 0.1 },
  ],
  [3, 5, 3, "Your $3.00 balance", { mode: "balance_pct", balancePct: 1 }],
])(
  "warns about %i contracts of %i with $%i: %s",
  async (estContracts, crypto15mOrderSize, balanceUsd, warning, shares = {}) => {
    const sizing = { estContracts, balanceUsd, estPriceCents: 97, ...shares } as CryptoSizing;
    // The strip takes its mode from the configuration, not from the sizing record, so a row's mode
    // has to be set in both.
    const crypto15mSizingMode = sizing.mode ?? "fixed";
    await renderCryptoPage({ config: { crypto15mOrderSize, crypto15mSizingMode }, status: { sizing } });
    // Each warning contains the "5-contract minimum" phrase, so its absence shows that none was
    // drawn.
    if (warning) expect(pageText()).toContain(warning);
    else expect(pageText()).not.toContain("5-contract minimum");
  },
);
