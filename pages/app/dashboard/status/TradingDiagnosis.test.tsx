// @vitest-environment happy-dom
import { cleanup } from "@testing-library/react";
import { afterEach, expect, it } from "vitest";
import type { ConfigPatch } from "#model/config/appConfig";
import type { TradingStatus } from "#model/engine/tradingStatus";
import { renderInApp } from "#ui/shell/testing/renderInApp";
import { TradingDiagnosis } from "./TradingDiagnosis";

/**
 * A crypto engine that is live and connected with no coin blocked. Rows spread it and change only
 * the field they are about.
 */
const crypto = { enabled: true, live: true, authed: true, env: "mainnet", blockReasons: {} };
/**
 * The starting point of each row. Its filter counts are empty, so no "Last scan" sentence is
 * expected although there were 12 candidates.
 */
const quiet: TradingStatus = {
  main: [],
  mainFilterCounts: {},
  mainCandidates: 12,
  mainPlaced: 0,
  c15: { ...crypto, enabled: false, live: false },
};
const off = "Feature is off (open positions are still managed).";
const main = "Main engine|LIVE — placing real orders";
const paper: ConfigPatch = { accountMode: "paper" };

// The test reads the whole document body, so a tree left mounted would add its texts to the next
// row's.
afterEach(cleanup);

// A row holds the changes to the quiet status, the expected texts joined with "|", and optionally
// a settings patch and a configuration error.
it.each<[Partial<TradingStatus>, string, config?: ConfigPatch, configError?: string]>([
  [{}, `${main}|15-minute crypto|${off}`],
  [{}, `Main engine|Switched on — the app is in Paper, so it sends nothing|15-minute crypto|${off}`, paper],
  [
    { c15: crypto },
    "Main engine|Switched on — not confirmed by the backend|15-minute crypto|Switched off — not confirmed by the backend",
    { ...paper, crypto15mEnabled: false },
    "Busy.",
  ],
  [
    { main: [{ id: "backend", label: "Backend running", state: "blocked", reason: "backend not running" }] },
    "Main engine|Backend running| — backend not running",
  ],
  [
    { mainFilterCounts: { a: 1, b: 3, c: 3, d: 5 }, mainPlaced: 2 },
    `${main}|Last scan: 12 candidates, 2 placed. Top skip reasons: d (×5) · b (×3) · c (×3)|15-minute crypto|${off}`,
  ],
  [
    { c15: { ...crypto, live: false, authed: false } },
    "Main engine|Enabled — will trade once your wallet is connected.|15-minute crypto|Monitor-only: wallet not connected.",
  ],
  [
    { c15: { ...crypto, live: false, idleReason: "every coin is switched off" } },
    `${main}|15-minute crypto|Enabled — every coin is switched off.`,
  ],
  [
    { c15: crypto },
    `${main}|15-minute crypto|LIVE — entries armed.|No blocked assets this tick — waiting for a signal to qualify.`,
  ],
  [
    { c15: { ...crypto, blockReasons: { SOL: "book gap too wide" } } },
    `${main}|15-minute crypto|LIVE — entries armed.|SOL| — book gap too wide`,
  ],
])("tells why it isn't trading: %j", async (changes, expected, patch = {}, configError) => {
  // The merge is shallow: a row that gives c15 replaces all of it, which is why such rows start
  // from the full crypto object.
  const status = { ...quiet, ...changes };
  // The crypto switch follows the status unless the patch, spread later, overrides it. The "Busy."
  // row does so to make setting and status disagree.
  const switches = { enableTrading: true, crypto15mEnabled: status.c15.enabled };
  await renderInApp(<TradingDiagnosis status={status} />, {
    config: { accountMode: "live", ...switches, ...patch },
    backend: { configError },
  });
  // Splitting at the tags leaves the visible texts in order. Neighbouring text nodes have no tag
  // between them, so " — " and its reason arrive as one piece.
  const texts = document.body.innerHTML.split(/<[^>]+>/).filter((text) => text !== "");
  // The first text is the card's heading, which is the same for each row and therefore dropped.
  expect(texts.slice(1).join("|")).toBe(expected);
});
