import { renderToStaticMarkup } from "react-dom/server";
import { expect, it } from "vitest";
import type { TradingStatus } from "#model/engine/tradingStatus";
import { TradingDiagnosis } from "./TradingDiagnosis";

const crypto = { enabled: true, live: true, authed: true, env: "mainnet", blockReasons: {} };
const quiet: TradingStatus = {
  main: [],
  mainFilterCounts: {},
  mainCandidates: 12,
  mainPlaced: 0,
  c15: { ...crypto, enabled: false },
};
const off = "Feature is off (open positions are still managed).";

it.each<[Partial<TradingStatus>, string]>([
  [{}, `Main engine|15-minute crypto|${off}`],
  [
    { main: [{ id: "backend", label: "Backend running", state: "blocked", reason: "backend not running" }] },
    "Main engine|Backend running| — backend not running",
  ],
  [
    { mainFilterCounts: { a: 1, b: 3, c: 3, d: 5 }, mainPlaced: 2 },
    `Main engine|Last scan: 12 candidates, 2 placed. Top skip reasons: d (×5) · b (×3) · c (×3)|15-minute crypto|${off}`,
  ],
  [
    { c15: { ...crypto, live: false, authed: false } },
    "Main engine|15-minute crypto|Monitor-only: wallet not connected.",
  ],
  [{ c15: { ...crypto, live: false } }, "Main engine|15-minute crypto|Monitor-only: the app is in Paper."],
  [
    { c15: crypto },
    "Main engine|15-minute crypto|LIVE — entries armed.|No blocked assets this tick — waiting for a signal to qualify.",
  ],
  [
    { c15: { ...crypto, blockReasons: { SOL: "book gap too wide" } } },
    "Main engine|15-minute crypto|LIVE — entries armed.|SOL| — book gap too wide",
  ],
])("tells why it isn't trading: %j", (status, expected) => {
  const html = renderToStaticMarkup(<TradingDiagnosis status={{ ...quiet, ...status }} />);
  const texts = html.split(/<[^>]+>/).filter((text) => text !== "");
  expect(texts.slice(1).join("|")).toBe(expected);
});
