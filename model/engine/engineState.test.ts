import { expect, it } from "vitest";
import type { CopyStatus } from "./copyTrading";
import type { Crypto15mStatus } from "./crypto";
import { describeEngine, type EngineReport, type EngineSituation, engineReports } from "./engineState";
import type { PerpsStatus } from "./perps";
import type { TradingCondition, TradingStatus } from "./tradingStatus";

const texts = {
  live: { title: "Trades." },
  off: { title: "Off." },
  notConnected: { title: "Connect first." },
};

const main = (...conditions: Partial<TradingCondition>[]) => ({ main: conditions, c15: {} }) as TradingStatus;
const { crypto, copy, perps } = engineReports;
const inLive = (status: TradingStatus) => engineReports.main(status, false);
const bets = (status: Partial<Crypto15mStatus>) => crypto({ trading: false, authed: true, ...status });
const copies = (status: Partial<CopyStatus>) =>
  copy({ trading: false, authed: true, ...status } as CopyStatus);
const linked = { linked: true };
const quotes = (status: object) => perps({ trading: false, link: linked, ...status } as PerpsStatus);

const on: TradingCondition = { id: "engine", label: "Engine switched on", state: "ok" };
const late = {
  label: "Inside trading hours",
  state: "blocked",
  reason: "outside the weekly window",
} as const;
const trading = bets({ trading: true });
const idle = bets({});

it.each<[EngineReport | null, Partial<EngineSituation>, string]>([
  [inLive(main(on)), {}, "LIVE: Trades."],
  [inLive(main(on, late)), {}, "WAITING: Enabled — outside the weekly window."],
  [inLive(main(on, { ...late, reason: null })), {}, "WAITING: Enabled — Inside trading hours."],
  [inLive({ ...main(on), c15: { authed: false } } as TradingStatus), {}, "WAITING: Connect first."],
  [inLive(main({ ...on, state: "off" })), {}, "WAITING: Enabled — waiting for the engine to start."],
  [engineReports.main(main(on), true), { isPaper: true }, "WAITING: Switched on — the app is in Paper"],

  [trading, {}, "LIVE: Trades."],
  [bets({ authed: false, idleReason: "no coin" }), {}, "WAITING: Connect first."],
  [bets({ haltReason: "limit", idleReason: "no coin" }), {}, "WAITING: Enabled — paused (see below). limit"],
  [bets({ idleReason: "no coin" }), {}, "WAITING: Enabled — no coin."],
  [copies({ trading: true }), {}, "LIVE: Trades."],
  [copies({ lossLimitHit: true }), {}, "WAITING: Enabled — paused (see below). the loss limit was reached"],
  [copies({ idleReason: "nobody" }), {}, "WAITING: Enabled — nobody."],
  [quotes({ trading: true, lastError: "One quote failed." }), {}, "LIVE: Trades."],
  [quotes({ link: null }), {}, "WAITING: Connect first."],
  [quotes({ lastError: "Refused." }), {}, "WAITING: Enabled — paused (see below). Refused."],
  [quotes({ account: { inLiquidation: true } }), {}, "WAITING: Enabled — paused (see below). the account"],

  [idle, { isEnabled: false }, "OFF: Off."],
  [idle, { isPaper: true }, "WAITING: Switched on — the app is in Paper"],
  [null, {}, "WAITING: Enabled — waiting for the engine to report."],
  [idle, { isOutdated: true }, "WAITING: Enabled — waiting for the engine to report."],
  [null, { isBackendRunning: false }, "WAITING: Switched on — waiting for the backend"],
  [null, { isBackendRunning: false, isEnabled: false, isConfigPending: true }, "OFF: Off."],
  [idle, { isConfigPending: true }, "WAITING: Switched on — not confirmed"],
  [idle, { isConfigPending: true, isEnabled: false }, "WAITING: Switched off — not confirmed"],
  [trading, { isEnabled: false }, "LIVE: Stopping"],
  [trading, { isEnabled: false, isOutdated: true }, "LIVE: Stopping"],
  [trading, { isPaper: true }, "LIVE: Stopping"],
  [trading, { isConfigPending: true, isPaper: true }, "LIVE: Switched on — not confirmed"],
])("an engine that reports %j, with %j, reads %s", (report, changes, expected) => {
  const usual = {
    isEnabled: true,
    isPaper: false,
    isBackendRunning: true,
    isConfigPending: false,
    isOutdated: false,
  };
  const { mode, title, detail = "" } = describeEngine({ ...usual, ...changes, report }, texts);
  expect(`${mode}: ${title} ${detail}`).toContain(expected);
});
