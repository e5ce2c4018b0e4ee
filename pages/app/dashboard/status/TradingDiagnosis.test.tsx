import { renderToStaticMarkup } from "react-dom/server";
import { expect, it } from "vitest";
import { withDefaultConfig } from "#model/config/appConfig";
import type { TradingStatus } from "#model/engine/tradingStatus";
import { TradingDiagnosis } from "./TradingDiagnosis";

const crypto = { enabled: true, live: true, authed: true, env: "mainnet", blockReasons: {} };
const quiet: TradingStatus = {
  main: [],
  mainFilterCounts: {},
  mainCandidates: 12,
  mainPlaced: 0,
  c15: { ...crypto, enabled: false, live: false },
};
const off = "Feature is off (open positions are still managed).";
const main = "Main engine|LIVE — placing real orders";
const inPaper = "Switched on — the app is in Paper, so it sends nothing";

it.each<[Partial<TradingStatus>, string, isPaper?: boolean]>([
  [{}, `${main}|15-minute crypto|${off}`],
  [{}, `Main engine|${inPaper}|15-minute crypto|${off}`, true],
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
])("tells why it isn't trading: %j", (status, expected, isPaper = false) => {
  const config = withDefaultConfig({ accountMode: isPaper ? "paper" : "live" });
  const html = renderToStaticMarkup(
    <TradingDiagnosis status={{ ...quiet, ...status }} config={config} balanceUsd={null} />,
  );
  const texts = html.split(/<[^>]+>/).filter((text) => text !== "");
  expect(texts.slice(1).join("|")).toBe(expected);
});
