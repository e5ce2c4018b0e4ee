export type EngineMode = "LIVE" | "WAITING" | "OFF";

/** What an engine last said about itself. */
export interface EngineReport {
  isTrading: boolean;
  /** It has the wallet or the account that it trades with. */
  isConnected: boolean;
  /** A breaker or an error holds it back, which a notice on its page explains. */
  isHalted: boolean;
  /** It was asked again since, without an answer. */
  isOutdated: boolean;
}

export interface EngineSituation {
  isEnabled: boolean;
  isPaper: boolean;
  /** Set while the backend is down or has not taken the newest settings. */
  unconfirmedText: string | undefined;
  /** Null until it has reported, and while the backend is down. */
  report: EngineReport | null;
}

export interface EngineModeTexts {
  live: string;
  off: string;
  notConnected: string;
}

/** The engine's report outranks the switch: a slow engine trades on after it was switched off. */
export function describeEngineMode(
  { isEnabled, isPaper, unconfirmedText, report }: EngineSituation,
  texts: EngineModeTexts,
): [mode: EngineMode, description: string] {
  if (report?.isTrading) {
    const stoppingText = "Switched off — the engine has not confirmed yet that it stopped.";
    return ["LIVE", unconfirmedText ?? (isEnabled ? texts.live : stoppingText)];
  }
  if (unconfirmedText) return ["WAITING", unconfirmedText];
  if (!isEnabled) return ["OFF", texts.off];
  // An engine that stood still at its last report may have started to trade since.
  if (!report || report.isOutdated) return ["WAITING", "Enabled — waiting for the engine to report."];
  if (!report.isConnected) return ["WAITING", texts.notConnected];
  if (report.isHalted) return ["WAITING", "Enabled — paused (see below)."];
  if (isPaper) return ["WAITING", "Enabled — will trade once you switch from Paper to Live."];
  return ["WAITING", "Enabled — waiting for the engine to start."];
}
