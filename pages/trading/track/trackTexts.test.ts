/*
 * Pins the wording that the track page builds from engine data, mostly in tables whose rows pair
 * an input with what is expected. In the first table the describers run while the table is being
 * built, so its tests only compare finished strings; in the later ones the call happens inside the
 * test. Nothing is rendered, and the fixtures are partial objects cast to their types.
 */
import { expect, it } from "vitest";
import type { StandingInstruction } from "#model/engine/terminalOrders";
import type { PaperOrder, ReconcileResult } from "#model/engine/terminalPortfolio";
import { explainStatus } from "./lists/OrderLog";
import { describeInstruction } from "./lists/StandingList";
import { describePaperOrder } from "./paper/PaperOrders";
import { comparePnl, describeReconcile } from "./TrackPage";
import { describeResolution } from "./venue/describeResolution";
import { describeRealized } from "./WalletFigures";

/**
 * The variant below with a null size has to lose the contracts part, not show an empty count.
 */
const stopLoss = { kind: "stopLoss", side: "no", triggerCents: 35, size: 12 } as StandingInstruction;
/**
 * With `corrected` at 0 the sentence ends after the matched orders; the row with 2 adds the
 * re-filed part.
 */
const reconciled = { scanned: 214, inserted: 6, matched: 5, corrected: 0 } as ReconcileResult;
/**
 * The 60 filled and 40 resting make up the 100 asked. With none filled and none resting, only what
 * was asked remains.
 */
const paperOrder = {
  requestedSize: 100,
  requestedPriceCents: 46,
  filledSize: 60,
  avgFillPriceCents: 45.5,
  restingSize: 40,
} as PaperOrder;

// A describer that throws here fails the whole file while tests are collected, not a single row.
it.each([
  [describeInstruction(stopLoss), "Stop loss · NO at 35¢ · 12 contracts"],
  [describeInstruction({ ...stopLoss, kind: "alertBelow", size: null }), "Alert below · NO at 35¢"],
  [
    describeReconcile(reconciled),
    "Reconciled 214 fill(s) from Polymarket's ledger: 6 new, 5 order(s) matched.",
  ],
  [
    describeReconcile({ ...reconciled, corrected: 2 }),
    "Reconciled 214 fill(s) from Polymarket's ledger: 6 new, 5 order(s) matched, 2 re-filed under the right outcome.",
  ],
  [describePaperOrder(paperOrder), "asked 100 @ 46¢ · filled 60 @ 45.5¢ · 40 resting"],
  [
    describePaperOrder({ ...paperOrder, filledSize: 0, avgFillPriceCents: null, restingSize: 0 }),
    "asked 100 @ 46¢",
  ],
  [explainStatus({ status: "error", error: "Timed out." }), "Timed out."],
  [
    explainStatus({ status: "rejected", error: null }),
    "Polymarket refused this order — nothing was placed and nothing filled.",
  ],
  [
    explainStatus({ status: "rejected", error: "Too small." }),
    "Polymarket refused this order — nothing was placed and nothing filled. (Too small.)",
  ],
])("%s", (text, expected) => expect(text).toBe(expected));

// A gap of exactly one dollar still counts as agreement: -10 against -9 passes, while -10 against
// -8.99 is 1.01 apart and doesn't.
it.each([
  [-10, -9, true],
  [-10, -8.99, false],
  [0.3, 1.3, true],
])("an exchange's result of %d and one of ours of %d agree: %s", (venueUsd, ledgerUsd, agrees) => {
  expect(comparePnl(venueUsd, ledgerUsd)).toEqual({
    agrees,
    text: expect.stringContaining(agrees ? "ours agrees" : "They disagree"),
  });
});

// The net result wins where it is known. Otherwise the figure is the one before fees and the label
// says so: a null net is put down to an unknown fee, an absent one names the fees, here $2.00.
it.each([
  [{}, "Realised", null, "sells and settlements"],
  [
    { realizedPnlUsd: 5, realizedPnlNetUsd: null, realizedFeesUsd: 2 },
    "Realised, before fees",
    5,
    "fees not deducted: some fills have an unknown fee",
  ],
  [{ realizedPnlUsd: 5, realizedFeesUsd: 2 }, "Realised, before fees", 5, "fees not deducted: $2.00"],
  [
    { realizedPnlUsd: 5, realizedPnlNetUsd: 3, realizedFeesUsd: 2 },
    "Realised",
    3,
    "+$5.00 before $2.00 in fees",
  ],
  [{ realizedPnlNetUsd: 3, settledPnlUsd: -1 }, "Realised", 3, "-$1.00 of it from settlement"],
])("names the result of %o", (wallet, label, valueUsd, hint) => {
  expect(describeRealized(wallet)).toEqual({ label, valueUsd, hint });
});

// A finished resolution gives null even if it was disputed before. The status is matched
// regardless of case but quoted as it came, as `PROPOSED` shows.
it.each([
  [{}, null, null],
  [{ status: "resolved", wasDisputed: true }, null, null],
  [{ status: "PROPOSED" }, "resolving", "Resolution: PROPOSED."],
  [
    { status: "challenged", extendedReview: true },
    "disputed",
    "Resolution: challenged — under extended review.",
  ],
  [{ status: "reproposed", wasDisputed: true }, "disputed", "Resolution: reproposed (disputed)."],
])("tells of a resolution that is under way: %o", (status, text, explanation) => {
  const resolution = describeResolution(status);
  // A null result is spread into two nulls, so one expectation covers both outcomes.
  expect([resolution?.text ?? null, resolution?.explanation ?? null]).toEqual([text, explanation]);
});

it("estimates when a market settles, and says what from", () => {
  // Without an offset JavaScript reads this as local time, whatever zone the test runs in.
  const expectedSettlementTime = "2026-10-31T17:00:00";
  const dated = { status: "proposed", expectedSettlementTime };
  expect(describeResolution({ ...dated, settlementTimeBasis: "liveness" })).toMatchObject({
    text: expect.stringMatching(/^resolving · ~.*31/),
    explanation: expect.stringContaining(" (proposal window ends). An estimate, not a deadline"),
  });
  // Without a basis the parentheses have to go too.
  expect(describeResolution(dated)?.explanation).not.toContain("()");
});
