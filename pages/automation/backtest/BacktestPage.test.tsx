// @vitest-environment happy-dom

import { act, cleanup, fireEvent, screen } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import type { DesktopBridge } from "#model/bridge/desktopBridge";
import type { CryptoBacktestResult } from "#model/engine/backtests";
import type { CollectionStats } from "#model/engine/collectionStats";
import type { StrategyProfile } from "#model/profiles/strategyProfile";
import { defaultAppState } from "#model/state/appState";
import { press } from "#ui/kit/testing/userActions";
import { renderInApp } from "#ui/shell/testing/renderInApp";
import { BacktestPage } from "./BacktestPage";

/**
 * Types the mocks of both replay calls, which take the same request and give the same kind of
 * result.
 */
type Backtest = DesktopBridge["crypto15m"]["backtest"];

/**
 * A run that scanned 40 windows and traded in none. The zeros matter: the tests expect dashes for
 * win rate, edge and total here, so a zero that leaks through would fail. Other cases spread their
 * own fields over this one.
 */
const noTrades: CryptoBacktestResult = {
  windowsScanned: 40,
  n: 0,
  winRate: 0,
  netEvCentsPerContract: 0,
  contracts: 5,
  totalPnlUsd: 0,
  maxDrawdownUsd: 0,
  byDay: [],
  byHourUtc: [],
  equity: [],
  byAsset: {},
  caveats: [],
  interval: "15m",
  noData: null,
};

/**
 * Settled windows exist for 15m alone, which is why strategies on 5m and 4h are expected to carry
 * the no-data note. The null `alerts` checks that an unknown count shows as a dash.
 */
const collected: CollectionStats = {
  c15: {
    recordingInterval: "15m",
    byInterval: { "15m": { resolved: 40 } },
    windows: 1200,
    ticks: 9000,
    lastAt: "2025-03-04T05:06:07Z",
    recent: [],
  },
  main: { whales: 3, alerts: null, lastAt: null, recent: [] },
};

/**
 * Mixes two on/off switches, one crypto setting and two settings of the main engine, so one config
 * can show what each engine's request keeps and what it drops.
 */
const savedConfig = {
  enableTrading: true,
  crypto15mEnabled: true,
  crypto15mInterval: "4h",
  minConfidenceWhale: 70,
  copyFixedUsd: 20,
};
/**
 * One profile for each case of scope: "Slow" is crypto, "Picky" has no scope and must count as
 * main, and "Maker" is perps and must appear in neither list.
 */
const customProfiles = [
  { id: "c", name: "Slow", scope: "crypto", config: savedConfig },
  { id: "m", name: "Picky", config: savedConfig },
  { id: "p", name: "Maker", scope: "perps", config: savedConfig },
] as StrategyProfile[];

/**
 * Hands back the mocks so that a test can change the engine's answer after the page is drawn, and
 * the host so that it can push a new app state.
 */
async function renderPage() {
  const backtest = vi.fn<Backtest>(async () => noTrades);
  const backtestMain = vi.fn<Backtest>(async () => noTrades);
  const { host } = await renderInApp(<BacktestPage title="Backtest" onNav={vi.fn()} />, {
    answers: {
      state: { get: async () => ({ ...defaultAppState, customProfiles }) },
      crypto15m: { backtest, backtestMain },
      trading: { collection: async () => collected },
    },
  });
  return { host, backtest, backtestMain };
}

/**
 * Relies on the strategy field being the one combobox on the page; a second would make `getByRole`
 * throw.
 */
const choose = (value: string) => fireEvent.change(screen.getByRole("combobox"), { target: { value } });
/**
 * Keeps the order on screen, so the comparisons also check that the current settings come first.
 */
const listChoices = () => screen.getAllByRole("option").map(({ textContent }) => textContent);
/**
 * Undefined when no result region is drawn, which lets a test assert that a result has gone.
 */
const resultText = () => screen.queryByRole("region", { name: "Backtest result" })?.textContent;

// Unmounts the page between tests; otherwise the next test's queries would find two of everything.
afterEach(cleanup);

it("keeps a strategy for each engine, and sends only that engine's settings, never a switch", async () => {
  const { host, backtest, backtestMain } = await renderPage();
  expect(listChoices()).toEqual([
    "Current settings · 15m",
    "Settlement Sniper · 15m",
    "5m Sniper (BTC) · 5m (no data recorded)",
    "Paired + Tilt · 15m",
    "Deep Favorite · 15m",
    "Contrarian fade · 15m",
    "Slow · 4h (no data recorded)",
  ]);
  // Picks the 4h profile, for which nothing was recorded, so the warning must appear.
  choose("profile:c");
  screen.getByText(/^This strategy trades 4h windows/);

  // The choice made for crypto must not carry over: the other engine has its own list, and the
  // warning about windows goes away.
  await press(/^Main engine/);
  expect(screen.queryByText(/^This strategy trades/)).toBeNull();
  expect(listChoices()).toEqual(["Current settings (Strategies-page gates)", "Picky"]);
  choose("profile:m");
  await press("7d");
  await press("Run backtest");
  // Of the five saved settings two remain: both switches are dropped, and so is the crypto
  // interval, which this engine does not use.
  expect(backtestMain).toHaveBeenLastCalledWith({
    sinceDays: 7,
    config: { minConfidenceWhale: 70, copyFixedUsd: 20 },
  });

  // Changes the setup after a main run. The result on screen must keep the wording of the engine
  // that produced it.
  await press("Crypto up/down");
  expect(resultText(), "a result belongs to the engine that was run").toContain("40 signals scanned");
  await press("Run backtest");
  // The crypto profile chosen earlier is still selected after the detour, while the 7 days picked
  // under the other engine apply to both.
  expect(backtest).toHaveBeenLastCalledWith({ sinceDays: 7, config: { crypto15mInterval: "4h" } });

  // The pushed state no longer holds the chosen profile, so the run must fall back to the current
  // settings, which send an empty config.
  act(() => host.push("state", "onChange", defaultAppState));
  await press("Run backtest");
  expect(backtest, "a deleted profile").toHaveBeenLastCalledWith({ sinceDays: 7, config: {} });
});

/**
 * Shared by the no-data cases, which differ in the reason and in whether recording is on.
 */
const missing = { interval: "5m", recordingInterval: "15m", recordingOn: true } as const;

// The patterns match plain text content, where neighbouring elements join without spaces:
// "Trades040 windows scanned" is the label Trades, the value 0 and the line "40 windows scanned".
it.each<[Partial<CryptoBacktestResult>, RegExp]>([
  [
    {},
    /replayed 15m windowsTrades040 windows scannedWin rate—Edge \/ contract—Total P&L—Max drawdown\$0\.00/,
  ],
  [
    { n: 8, winRate: 0.875, netEvCentsPerContract: -0.5, totalPnlUsd: 3, maxDrawdownUsd: null },
    /Win rate87\.5%Edge \/ contract-0\.50¢Total P&L\+\$3\.00Max drawdown—/,
  ],
  [{ interval: undefined }, /last 30 daysbackend predates per-interval backtests/],
  [
    { windowsScanned: 0, noData: { ...missing, reason: "interval" } },
    /^No 5m windows recordedBacktests run on.*strategy needs 5mrecording 15m$/,
  ],
  [
    { windowsScanned: 0, noData: { ...missing, reason: "collection-off", recordingOn: false } },
    /strategy needs 5mcollection off$/,
  ],
  [
    { windowsScanned: 0, noData: { ...missing, reason: "assets" }, caveats: ["Only ZEC."] },
    /coinsOnly ZEC\.$/,
  ],
])("shows the result %j", async (result, text) => {
  // The answer can be replaced after drawing because nothing is replayed until the button is
  // pressed.
  const { backtest } = await renderPage();
  backtest.mockResolvedValue({ ...noTrades, ...result });
  await press("Run backtest");
  expect(resultText()).toMatch(text);
});

it("keeps the last result through a failed run, and says when there is no engine", async () => {
  const { backtest } = await renderPage();
  await press("Run backtest");

  // A rejected call shows its message and leaves the earlier figures in place.
  backtest.mockRejectedValue(new Error("Out of memory"));
  await press("Run backtest");
  screen.getByText("Out of memory");
  expect(resultText()).toContain("40 windows scanned");

  // Null is an answer and not a failure: it means that no engine is there, and unlike a rejection
  // it clears the old result.
  backtest.mockResolvedValue(null);
  await press("Run backtest");
  screen.getByText("Engine not running — start the app backend first.");
  expect(resultText()).toBeUndefined();
});

it("shows what was collected, and says why an export brought nothing", async () => {
  const { host } = await renderPage();
  screen.getByText("1,200 windows · 9,000 ticks · last 03-04 05:06 UTC");
  screen.getByText("3 whale signals · — momentum");

  // Two empty answers with different messages: null stands for no engine, an object without `dir`
  // for an export that named no folder.
  host.answers.trading = { exportData: async () => null };
  await press(/^Export CSV/);
  screen.getByText(/^Export failed: Engine not running/);
  host.answers.trading = { exportData: async () => ({}) };
  await press(/^Export CSV/);
  screen.getByText("Export failed: The engine named no folder.");
});
