import type { ConfigWord } from "../config/configWords";
import type { Expected, Maybe } from "./maybe";

export type CryptoSide = "up" | "down";

export interface Crypto15mSnapshot {
  /** ISO time */
  fetchedAt: string;
  /** Engines may leave out both that spot prices arrive and where they come from. */
  spotOk?: boolean;
  /** "rtds" is the live feed, "unavailable" none at all. */
  spotSource?: string;
  /** Missing counts as inside the trading hours. */
  hoursOk?: boolean;
  constants: CryptoConstants;
  assets: CryptoSeries[];
}

/** The strategy settings that the engine evaluated this snapshot with. */
export interface CryptoConstants {
  timeDelayMin: Expected<number>;
  /** Prices here are fractions of $1. */
  entryThreshold: Expected<number>;
  entryMax: Expected<number>;
  exitThreshold: Expected<number>;
  /** Fraction: 0.0005 is 0.05 %. */
  minDeltaPct: Expected<number>;
  /** Fraction of $1 */
  entryDiff: Expected<number>;
  directionMode: ConfigWord<"crypto15mDirectionMode">;
  entryStyle: ConfigWord<"crypto15mEntryStyle">;
  /** Full hours, 0 to 24 */
  hoursStartUtc: Expected<number>;
  hoursEndUtc: Expected<number>;
}

/** One coin's running up/down window. Probabilities and prices are fractions of 1 unless named in cents. */
export interface CryptoSeries {
  series: string;
  /** Coin symbol, such as "BTC" */
  asset: string;
  enabled: boolean;
  error: Maybe<string>;

  hasMarket: boolean;
  inWindow: boolean;
  signal: boolean;
  minsLeft: Maybe<number>;

  favorite: CryptoSide | null;
  upProb: Maybe<number>;
  downProb: Maybe<number>;
  /** The favorite's price by the market list, which lags behind the live book. */
  favoritePrice: Maybe<number>;
  entryCost: Maybe<number>;
  /** The favorite's ask on the live book, in whole cents */
  wsAsk: Maybe<number>;
  /** "ws" when the live book decides entries. */
  priceSource: Maybe<string>;

  /** Fraction of $1; a value above 1 is in cents. */
  upAsk: Maybe<number>;
  /** As `upAsk` */
  downAsk: Maybe<number>;
  /** True when both sides together cost less than they pay. */
  arbSignal: boolean;
  arbEdgeCents: Maybe<number>;

  /** Probability of up */
  modelProb: Maybe<number>;
  /** After fees */
  edgeNetCents: Maybe<number>;
  /** -1 (selling) to 1 (buying), on the Up book */
  bookImbalance: Maybe<number>;
  /** Share of the other coins that lean the same way, 0 to 1 */
  peersAgree: Maybe<number>;

  spotLive: boolean;
  spotUsd: Maybe<number>;
  /** Spot price at the window's open */
  open15mUsd: Maybe<number>;
  /** Signed move since the open */
  deltaUsd: Maybe<number>;
  /** Size of the move as a fraction: 0.0123 is 1.23 %. */
  deltaPct: Maybe<number>;
  /** As `deltaPct`, with its sign */
  deltaSignedPct: Maybe<number>;

  macd: Maybe<number>;
  macdSignal: Maybe<number>;
  macdHist: Maybe<number>;
  /** 1 crossed up, -1 crossed down */
  macdCross: 1 | 0 | -1 | null;
  /** 0 to 100 */
  rsi: Maybe<number>;
}

export interface Crypto15mStatus {
  enabled: boolean;
  /** A wallet is connected. */
  authed: boolean;
  /** Real orders go out now. */
  trading: boolean;
  /** Contracts */
  orderSize: Expected<number>;
  maxConcurrent: Expected<number>;
  env: string;
  sizing: CryptoSizing;
  stats: CryptoStats;
  open: CryptoPositionRecord[];
  recent: CryptoPositionRecord[];
  /** Why a circuit-breaker paused the engine */
  haltReason?: string | null;
  /** Why the settings leave nothing to trade */
  idleReason?: string | null;
  modelCalibration?: CryptoModelCalibration | null;
  byStrategy?: CryptoStrategyResult[];
}

/** What the next bet would cost. */
export interface CryptoSizing {
  mode: ConfigWord<"crypto15mSizingMode">;
  /** Fraction of the balance */
  balancePct: Expected<number>;
  /** Fraction of the balance; 0 is no limit. */
  maxLossPct: Expected<number>;
  balanceUsd: Expected<number>;
  estPriceCents: Expected<number>;
  estContracts: Expected<number>;
  estCostUsd: Expected<number>;
  /** Factor from the current streak; 1 leaves the size alone. */
  streakMult?: number | null;
  /** May be empty */
  note: Expected<string>;
}

interface CryptoStats {
  openCount: Expected<number>;
  wins: Expected<number>;
  losses: Expected<number>;
  realizedPnlUsd: Expected<number>;
  total: Expected<number>;
}

/** How often the model's confident calls came true. */
export interface CryptoModelCalibration {
  ok: boolean;
  /** Fraction */
  rate: Maybe<number>;
  /** Windows counted */
  n: Expected<number>;
  /** Lower statistical bound of `rate`, fraction */
  lb: Maybe<number>;
}

export interface CryptoStrategyResult {
  strategy: string;
  wins: Expected<number>;
  n: Expected<number>;
  pnl_usd: Expected<number>;
  fees_usd: Expected<number>;
}

export interface CryptoPositionRecord {
  id: number;
  asset: string;
  ticker: string;
  network: string;
  side: CryptoSide | "";
  /** Stands in for an empty `side`. */
  direction: string;
  /** The order's status, such as "filled", "canceled" or "error" */
  status: string;
  /** The window has closed and its settlement is not indexed yet. */
  settling: boolean;
  resolved: boolean;
  /** 1 won, 0 lost, null not settled */
  outcomeCorrect: 1 | 0 | null;
  exitReason: CryptoExitReason | null;
  error: Maybe<string>;
  filledContracts: Expected<number>;
  targetContracts: Expected<number>;
  avgEntryCents: Maybe<number>;
  entryLimitCents: Maybe<number>;
  costUsd: Expected<number>;
  pnlUsd: Maybe<number>;
  /** ISO time */
  createdAt: string;
  /** ISO time */
  resolvedAt: Maybe<string>;
}

/** Engines may send reasons that this list does not know. */
export type CryptoExitReason =
  | "above_cap"
  | "no_liquidity"
  | "favorite_flipped"
  | "unfilled_expired"
  | "paper_pulled"
  | "stop_loss"
  | "take_profit"
  | "settlement_reconciled"
  | "paper_removed";

/** One settled trade of the History page. */
export interface CryptoTradeRecord {
  id: number;
  asset: string;
  side: string;
  /** Empty for the directional model */
  strategy: Maybe<string>;
  filledContracts: Expected<number>;
  avgEntryCents: Maybe<number>;
  exitReason: CryptoExitReason | null;
  status: string;
  pnlUsd: Maybe<number>;
  /** ISO time */
  createdAt: Maybe<string>;
  /** ISO time */
  resolvedAt: Maybe<string>;
}
