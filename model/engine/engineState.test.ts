/*
 * Checks how an engine's report, its switch, the settings and the backend's state combine into the
 * headline that `describeEngine` gives. Small builders fill in part of a status and pass it
 * through the matching function of `engineReports`, so each row of the table covers both steps:
 * status to report, then report to text. The test lays a row's changes over a usual situation,
 * flattens the answer into one string and looks for the expected words in it.
 */
import { expect, it } from "vitest";
import { type ConfigPatch, withDefaultConfig } from "../config/appConfig";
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

/**
 * `c15` stays empty on purpose: the report counts an engine as connected unless `authed` is
 * exactly false.
 */
const main = (...conditions: Partial<TradingCondition>[]) => ({ main: conditions, c15: {} }) as TradingStatus;
const { crypto, copy, perps } = engineReports;
const inLive = (status: TradingStatus) => engineReports.main(status, false);
const bets = (status: Partial<Crypto15mStatus>) => crypto({ trading: false, authed: true, ...status });
/**
 * The cast admits a status with most fields missing; `copy` reads just the trading, connection,
 * loss limit and idle reason fields.
 */
const copies = (status: Partial<CopyStatus>) =>
  copy({ trading: false, authed: true, ...status } as CopyStatus);
const linked = { linked: true };
/**
 * Rows lay their fields over a linked account, so `link: null` replaces the link and reads as not
 * connected.
 */
const quotes = (status: object) => perps({ trading: false, link: linked, ...status } as PerpsStatus);

const on: TradingCondition = { id: "engine", label: "Engine switched on", state: "ok" };
/**
 * `as const` keeps `state` the literal "blocked" when rows spread this object. With `reason: null`
 * laid over it, the report falls back to the label.
 */
const late = {
  label: "Inside trading hours",
  state: "blocked",
  reason: "outside the weekly window",
} as const;
const trading = bets({ trading: true });
/**
 * It gives no reason for standing still, so the text in its rows comes from the row's changes.
 */
const idle = bets({});

const inPaper: ConfigPatch = { accountMode: "paper" };
/**
 * Lies below the default entry threshold, so no price can satisfy both limits.
 */
const noPrice: ConfigPatch = { crypto15mEntryMax: 0.6 };

type Changes = Omit<Partial<EngineSituation>, "config"> & { config?: ConfigPatch };

// Many rows set two causes at once to pin which one wins. For example, a trading report with the
// switch off reads "LIVE: Stopping", but with `configError` added to Paper the unconfirmed
// settings come first. A stopped backend ignores `configError`, hence plain "OFF".
it.each<[EngineReport | null, Changes, string]>([
  [inLive(main(on)), {}, "LIVE: Trades."],
  [inLive(main(on, late)), {}, "WAITING: Enabled — outside the weekly window."],
  [inLive(main(on, { ...late, reason: null })), {}, "WAITING: Enabled — Inside trading hours."],
  [inLive({ ...main(on), c15: { authed: false } } as TradingStatus), {}, "WAITING: Connect first."],
  [inLive(main({ ...on, state: "off" })), {}, "WAITING: Enabled — waiting for the engine to start."],
  [engineReports.main(main(on), true), { config: inPaper }, "WAITING: Switched on — the app is in Paper"],

  [trading, {}, "LIVE: Trades."],
  [bets({ authed: false, idleReason: "no coin" }), {}, "WAITING: Connect first."],
  [bets({ haltReason: "limit", idleReason: "no coin" }), {}, "WAITING: Enabled — paused (see below). limit"],
  [bets({ idleReason: "no coin" }), {}, "WAITING: Enabled — no coin."],
  [copies({ trading: true }), {}, "LIVE: Trades."],
  [copies({ lossLimitHit: true }), {}, "WAITING: Enabled — paused (see below). the loss limit was reached"],
  [copies({ idleReason: "nobody" }), {}, "WAITING: Enabled — nobody."],
  [copies({ idleReason: "Nobody trades." }), {}, "WAITING: Enabled — Nobody trades."],
  [quotes({ trading: true, lastError: "One quote failed." }), {}, "LIVE: Trades."],
  [quotes({ link: null }), {}, "WAITING: Connect first."],
  [quotes({ lastError: "Refused." }), {}, "WAITING: Enabled — paused (see below). Refused."],
  [quotes({ account: { inLiquidation: true } }), {}, "WAITING: Enabled — paused (see below). the account"],

  [idle, { isEnabled: false }, "OFF: Off."],
  [inLive(main({ ...on, state: "off" })), { isEnabled: false }, "OFF: Off. |"],
  [idle, { isEnabled: false, config: inPaper }, "OFF: Off. |"],
  [idle, { config: inPaper }, "WAITING: Switched on — the app is in Paper"],
  [null, {}, "WAITING: Enabled — waiting for the engine to report."],
  [null, { problem: "Not yet." }, "WAITING: Enabled — no report from the engine. Not yet."],
  [idle, { problem: "Busy." }, "WAITING: Enabled — no report from the engine. Busy."],
  [null, { isBackendRunning: false }, "WAITING: Switched on — waiting for the backend"],
  [null, { isBackendRunning: false, isEnabled: false, configError: "Busy." }, "OFF: Off."],
  [idle, { configError: "Busy." }, "WAITING: Switched on — not confirmed"],
  [idle, { configError: "Busy.", isEnabled: false }, "WAITING: Switched off — not confirmed"],
  [trading, { isEnabled: false }, "LIVE: Stopping"],
  [trading, { isEnabled: false, problem: "Busy." }, "LIVE: Stopping"],
  [trading, { config: inPaper }, "LIVE: Stopping"],
  [trading, { configError: "Busy.", config: inPaper }, "LIVE: Switched on — not confirmed"],

  [
    trading,
    { config: noPrice },
    "LIVE: Trades. By your settings no order should pass: “Favorite ≥” is above",
  ],
  [idle, { config: noPrice }, "WAITING: Enabled — “Favorite ≥” is above “Skip above”, so no price fits."],
  [trading, { config: noPrice, isEnabled: false }, "LIVE: Stopping"],
  [trading, { config: noPrice, configError: "Busy." }, "LIVE: Switched on — not confirmed"],
  [idle, { config: { ...noPrice, ...inPaper } }, "so it sends nothing Nor would it in Live: “Favorite"],
])("an engine that reports %j, with %j, reads %s", (report, changes, expected) => {
  const usual = {
    isEnabled: true,
    balanceUsd: null,
    isBackendRunning: true,
    problem: null,
  };
  // These settings must give `findIdleReason` nothing to object to, since its reason would
  // displace the one in the report.
  const config = withDefaultConfig({ accountMode: "live", copyWallets: ["0x1"], ...changes.config });
  // `config` comes after the spread so that the complete settings replace the row's patch.
  const { mode, title, detail = "" } = describeEngine({ ...usual, ...changes, config, report }, texts);
  // The closing bar marks the end of the text: "OFF: Off. |" matches only when there is no detail.
  // Other rows may name just a part.
  expect(`${mode}: ${title} ${detail}|`).toContain(expected);
});
