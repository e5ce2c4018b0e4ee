import { isAccountLive } from "../config/accountMode";
import type { AppConfig } from "../config/appConfig";
import { endSentence } from "../texts/endSentence";
import type { CopyStatus } from "./copyTrading";
import type { Crypto15mStatus } from "./crypto";
import { type EngineName, findIdleReason } from "./idleReason";
import type { Maybe } from "./maybe";
import type { PerpsStatus } from "./perps";
import type { TradingStatus } from "./tradingStatus";

export type EngineMode = "LIVE" | "WAITING" | "OFF";

/** What an engine's reply says of its trading, whichever engine it is. */
export interface EngineReport {
  engine: EngineName;
  /** Real orders go out now. */
  isTrading: boolean;
  /** It has the wallet or the account that it trades with. */
  isConnected: boolean;
  /** Why a breaker or an error holds it back. */
  haltReason?: Maybe<string>;
  /** Why its settings leave it nothing to trade. */
  idleReason?: Maybe<string>;
}

export interface EngineSituation {
  isEnabled: boolean;
  config: AppConfig;
  /** With the open positions, which an engine may count in; null when nobody knows it. */
  balanceUsd: number | null;
  isBackendRunning: boolean;
  /** Why the backend has not taken the newest settings. */
  configError?: string;
  /** Null until the engine has reported. */
  report: EngineReport | null;
  /** Why there was no answer when it was asked last. */
  problem: string | null;
}

/** A page's headline for an engine, and a second line where there is more to say. */
export interface EngineText {
  title: string;
  detail?: string;
}

export interface EngineTexts {
  live: EngineText;
  off: EngineText;
  notConnected: EngineText;
}

export interface EngineState extends EngineText {
  mode: EngineMode;
}

type CryptoReport = Pick<Crypto15mStatus, "trading" | "authed" | "haltReason" | "idleReason">;

export const engineReports = {
  /** Its reply doesn't tell Paper, where it only practises. */
  main: ({ main, c15 }: TradingStatus, isPaper: boolean): EngineReport => {
    const blocked = main.find(({ state }) => state === "blocked");
    return {
      engine: "main",
      isTrading: !isPaper && c15.authed !== false && main.every(({ state }) => state === "ok"),
      isConnected: c15.authed !== false,
      idleReason: blocked && (blocked.reason || blocked.label),
    };
  },
  crypto: ({ trading, authed, haltReason, idleReason }: CryptoReport): EngineReport => ({
    engine: "crypto",
    isTrading: trading,
    isConnected: authed,
    haltReason,
    idleReason,
  }),
  copy: ({ trading, authed, lossLimitHit, idleReason }: CopyStatus): EngineReport => ({
    engine: "copy",
    isTrading: trading,
    isConnected: authed,
    haltReason: lossLimitHit ? "the loss limit was reached" : null,
    idleReason,
  }),
  perps: ({ trading, link, account, haltReason, lastError, idleReason }: PerpsStatus): EngineReport => ({
    engine: "perps",
    isTrading: trading,
    isConnected: link?.linked === true,
    haltReason: haltReason || (account?.inLiquidation ? "the account is in liquidation" : lastError),
    idleReason,
  }),
};

const inPaper: EngineText = {
  title: "Switched on — the app is in Paper, so it sends nothing",
  detail: "It places real orders once you switch from Paper to Live.",
};

const backendDown: EngineText = {
  title: "Switched on — waiting for the backend",
  detail: "It trades as soon as the backend runs again.",
};

const startNotTaken: EngineText = {
  title: "Switched on — not confirmed by the backend",
  detail: "The backend has not taken your latest settings: it may be idle, or trading by older ones.",
};

const stopNotTaken: EngineText = {
  title: "Switched off — not confirmed by the backend",
  detail: "The backend has not taken your latest settings: an engine that was on keeps placing orders.",
};

const stopping: EngineText = {
  title: "Stopping — the engine has not confirmed yet that it sends nothing.",
};

/**
 * What an engine does now and why. Its own report outranks the switch, since a slow engine trades on after a stop, and
 * what the settings suggest, since an engine may raise an order that is too small.
 */
export function describeEngine(situation: EngineSituation, texts: EngineTexts): EngineState {
  const { isEnabled, config, isBackendRunning, configError, report } = situation;
  const notTaken = isBackendRunning && configError ? (isEnabled ? startNotTaken : stopNotTaken) : null;
  if (isBackendRunning && report?.isTrading) {
    if (notTaken) return { mode: "LIVE", ...notTaken };
    if (!isEnabled || !isAccountLive(config)) return { mode: "LIVE", ...stopping };
    const unfit = readIdleReason(situation);
    return { mode: "LIVE", ...texts.live, ...(unfit && { detail: describeDoubt(unfit) }) };
  }
  if (notTaken) return { mode: "WAITING", ...notTaken };
  if (!isEnabled) return { mode: "OFF", ...texts.off };
  const starting = { title: "Enabled — waiting for the engine to start." };
  return { mode: "WAITING", ...(findObstacle(situation, texts) ?? starting) };
}

/** Why an engine doesn't trade although it is switched on, or wouldn't if it were; null when nothing is known. */
export function findObstacle(
  situation: Omit<EngineSituation, "isEnabled">,
  { notConnected }: Pick<EngineTexts, "notConnected">,
): EngineText | null {
  const { config, isBackendRunning, report, problem } = situation;
  const unfit = readIdleReason(situation);
  if (!isAccountLive(config))
    return unfit ? { ...inPaper, detail: `Nor would it in Live: ${unfit}.` } : inPaper;
  if (!isBackendRunning) return backendDown;
  // An engine that stood still at its last report may have started to trade since.
  if (problem) return { title: "Enabled — no report from the engine.", detail: problem };
  if (!report) return { title: "Enabled — waiting for the engine to report." };
  if (!report.isConnected) return notConnected;
  if (report.haltReason) return { title: "Enabled — paused (see below).", detail: report.haltReason };
  const idleReason = unfit ?? report.idleReason;
  return idleReason ? { title: `Enabled — ${endSentence(idleReason)}` } : null;
}

/** For an engine that trades with settings that seem to let no order pass. */
function describeDoubt(idleReason: string): string {
  return `By your settings no order should pass: ${idleReason}.`;
}

function readIdleReason({ config, balanceUsd, report }: Omit<EngineSituation, "isEnabled">): string | null {
  return report && findIdleReason(report.engine, config, balanceUsd);
}
