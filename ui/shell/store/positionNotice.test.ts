/*
 * Runs `positionNotice` over pairs of an earlier and a current position, and compares the notice
 * or its absence. The cases cover fills with missing figures, results at and below zero, and
 * changes that must stay silent.
 */
import { expect, it } from "vitest";
import type { BotPosition } from "#model/engine/ledger";
import { positionNotice } from "./positionNotice";

type Fields = Partial<BotPosition>;

/**
 * The empty title makes the notice fall back to the ticker.
 */
const sent: Fields = { status: "submitted", title: "", ticker: "RAIN" };
const filled: Fields = { ...sent, status: "filled", filledContracts: 5 };

// Each row holds the case's name, the position before, the position now, and the expected title
// and body, or null for no notice.
it.each<[string, Fields | undefined, Fields, [string, string] | null]>([
  ["fills", sent, { ...filled, avgFillPriceCents: 41 + 1 / 3 }, ["Filled: RAIN", "5 @ 41.33¢"]],
  ["fills at a price nobody knows", sent, { ...filled, title: "Rain?" }, ["Filled: Rain?", "5 @ ?¢"]],
  ["fills an unknown size", sent, { ...filled, filledContracts: null }, ["Filled: RAIN", "? @ ?¢"]],
  [
    "breaks even",
    filled,
    { ...sent, status: "gone", resolved: true, pnlUsd: 0 },
    ["Won $0.00 — RAIN", "gone"],
  ],
  ["loses", filled, { ...sent, status: "gone", resolved: true, pnlUsd: -2.5 }, ["Lost $2.50 — RAIN", "gone"]],
  ["ends without a result", filled, { ...sent, status: "gone", resolved: true, pnlUsd: null }, null],
  ["resolves with the same status", filled, { ...filled, resolved: true, pnlUsd: 3 }, null],
  ["is seen for the first time", undefined, filled, null],
])("a position that %s", (_case, previous, current, notice) => {
  // A null row stays null through `&&`, so it demands exactly null.
  expect(positionNotice(previous as BotPosition, current as BotPosition)).toEqual(
    notice && { title: notice[0], body: notice[1] },
  );
});
