import type { AppConfig } from "../config/appConfig";
import type { CryptoInterval } from "../config/cryptoEngineDefaults";
import type { Expected, Maybe } from "./maybe";

export interface BacktestRequest {
  sinceDays: number;
  /** Laid over the configuration in force; without it the current settings are tested. */
  config?: Partial<AppConfig>;
}

/** A replay of the crypto engine over recorded windows, or of the main engine over recorded signals. */
export interface CryptoBacktestResult {
  /** Windows or signals replayed; 0 comes with `noData`. */
  windowsScanned: Expected<number>;
  /** Trades */
  n: Expected<number>;
  /** Fraction */
  winRate: Expected<number>;
  /** After fees */
  netEvCentsPerContract: Expected<number>;
  /** Contracts per trade that the totals assume */
  contracts: Expected<number>;
  totalPnlUsd: Expected<number>;
  maxDrawdownUsd: Expected<number>;
  byDay: BacktestDay[];
  byHourUtc: BacktestHour[];
  /** In trade order */
  equity: EquityPoint[];
  byAsset: Record<string, BacktestTally>;
  caveats: string[];
  /** Crypto engine only; engines that replay a single interval leave it out. */
  interval?: CryptoInterval;
  noData: BacktestNoData | null;
}

export interface BacktestTally {
  wins: Expected<number>;
  n: Expected<number>;
  pnlUsd: Expected<number>;
}

interface BacktestDay extends BacktestTally {
  /** ISO date */
  day: string;
}

interface BacktestHour extends BacktestTally {
  /** 0 to 23 */
  hour: number;
}

export interface EquityPoint {
  /** ISO time */
  at: Maybe<string>;
  /** Cumulative P&L in dollars */
  value: Expected<number>;
}

export interface BacktestNoData {
  reason: BacktestNoDataReason | null;
  /** The interval that the strategy trades */
  interval: CryptoInterval;
  recordingInterval: CryptoInterval | null;
  recordingOn: boolean;
}

/** Engines may send reasons that this list does not know. */
export type BacktestNoDataReason = "interval" | "none-yet" | "collection-off" | "assets";

export interface PerpsBacktestRequest {
  days: number;
  /** 0 to 6; sets the maker fee. */
  feeTier: number;
  /** Share of a trade at the quote's own price that the quote gets when others were first, 0 to 1 */
  queueShare: number;
  /** From deciding on a quote to its resting on the book */
  latencyMs: number;
  /** Upper-case symbols; without them the engine picks as it would live. */
  markets?: string[];
  /** Runs every combination, at most the first 36. */
  grid?: Record<"perpsQuoteBps" | "perpsSizeUsd" | "perpsSkewBps", number[]>;
  /** Settings to run beside the current ones */
  variants?: { name: string; config: Partial<AppConfig> }[];
}

export type PerpsBacktestResult = PerpsBacktestReport | { ok: false; message: string };

export interface PerpsBacktestReport {
  ok: true;
  runs: PerpsBacktestRun[];
  /** Symbols replayed */
  markets: string[];
  days: Expected<number>;
  makerFeeBps: Expected<number>;
  queueShare: Expected<number>;
  latencyMs: Expected<number>;
  elapsedSec: Expected<number>;
  assumptions: string[];
}

export interface PerpsBacktestRun {
  /** Unique within the result */
  name: string;
  /** What differed from the current settings; empty or missing for the current settings themselves. */
  config?: Partial<AppConfig>;
  totals: PerpsBacktestTotals;
  markets: PerpsBacktestMarket[];
}

export interface PerpsBacktestTotals {
  netPerDayUsd: Expected<number>;
  estRewardPerDayUsd: Maybe<number>;
  volumePerDayUsd: Expected<number>;
  volumeUsd: Expected<number>;
  netPnlUsd: Expected<number>;
  fills: Expected<number>;
  /** One minute after each fill; above 0 is in the account's favour. */
  avgMarkoutBps: Maybe<number>;
  feesUsd: Expected<number>;
  fundingUsd: Expected<number>;
}

export interface PerpsBacktestMarket {
  symbol: string;
  netPerDayUsd: Expected<number>;
  /** Time in milliseconds since the epoch */
  equity: [atMs: number, usd: number][];
  fills: Expected<number>;
  volumePerDayUsd: Expected<number>;
  /** As in the totals */
  avgMarkoutBps: Maybe<number>;
  /** Percent */
  uptimePct: Expected<number>;
  maxInventoryUsd: Expected<number>;
  maxDrawdownUsd: Expected<number>;
  realizedPnlUsd: Expected<number>;
  unrealizedPnlUsd: Expected<number>;
  estRewardPerDayUsd: Maybe<number>;
  /** Recorded trades replayed */
  trades: Expected<number>;
  /** Percent */
  realTouchPct: Expected<number>;
  /** False when part of the trade history is missing. */
  dataComplete: boolean;
  dataError: Maybe<string>;
}
