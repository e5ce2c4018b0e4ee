import type { Expected } from "./maybe";

/** Why the automatic engines trade, or don't. */
export interface TradingStatus {
  main: TradingCondition[];
  /** How many candidates the last scan skipped, by reason. */
  mainFilterCounts: Record<string, number>;
  mainCandidates: Expected<number>;
  mainPlaced: Expected<number>;
  c15: CryptoTradingStatus;
}

export interface TradingCondition {
  id: string;
  label: string;
  state: "ok" | "off" | "blocked";
  reason?: string | null;
}

export interface CryptoTradingStatus {
  enabled: boolean;
  /** Whether it may enter trades. */
  live: boolean;
  authed: boolean;
  /** Why a circuit-breaker paused it */
  haltReason?: string | null;
  /** Why its settings leave nothing to trade */
  idleReason?: string | null;
  env: string;
  /** By coin. */
  blockReasons: Record<string, string>;
}
