export type CryptoSide = "up" | "down";

export interface Crypto15mSnapshot {
  /** ISO time */
  fetchedAt: string;
  spotOk: boolean;
  /** "rtds" is the live feed, "unavailable" none at all. */
  spotSource: string;
  /** Missing counts as inside the trading hours. */
  hoursOk?: boolean;
  constants: CryptoConstants;
  assets: CryptoSeries[];
}

/** The strategy settings that the engine evaluated this snapshot with. */
export interface CryptoConstants {
  timeDelayMin: number;
  /** Prices here are fractions of $1. */
  entryThreshold: number;
  entryMax: number;
  exitThreshold: number;
  /** Fraction: 0.0005 is 0.05 %. */
  minDeltaPct: number;
  /** Fraction of $1 */
  entryDiff: number;
  directionMode: "favorite" | "contrarian" | "model";
  entryStyle: "maker" | "taker";
  /** Full hours, 0 to 24 */
  hoursStartUtc: number;
  hoursEndUtc: number;
}

/** One coin's running up/down window. Probabilities and prices are fractions of 1 unless named in cents. */
export interface CryptoSeries {
  series: string;
  /** Coin symbol, such as "BTC" */
  asset: string;
  enabled: boolean;
  error: string | null;

  hasMarket: boolean;
  inWindow: boolean;
  signal: boolean;
  minsLeft: number | null;

  favorite: CryptoSide | null;
  upProb: number | null;
  downProb: number | null;
  /** The favorite's price by the market list, which lags behind the live book. */
  favoritePrice: number | null;
  entryCost: number | null;
  /** The favorite's ask on the live book, in whole cents */
  wsAsk: number | null;
  /** "ws" when the live book decides entries. */
  priceSource: string | null;

  /** Fraction of $1; a value above 1 is in cents. */
  upAsk: number | null;
  /** As `upAsk` */
  downAsk: number | null;
  /** True when both sides together cost less than they pay. */
  arbSignal: boolean;
  arbEdgeCents: number | null;

  /** Probability of up */
  modelProb: number | null;
  /** After fees */
  edgeNetCents: number | null;
  /** -1 (selling) to 1 (buying), on the Up book */
  bookImbalance: number | null;
  /** Share of the other coins that lean the same way, 0 to 1 */
  peersAgree: number | null;

  spotLive: boolean;
  spotUsd: number | null;
  /** Spot price at the window's open */
  open15mUsd: number | null;
  /** Signed move since the open */
  deltaUsd: number | null;
  /** Size of the move as a fraction: 0.0123 is 1.23 %. */
  deltaPct: number | null;
  /** As `deltaPct`, with its sign */
  deltaSignedPct: number | null;

  macd: number | null;
  macdSignal: number | null;
  macdHist: number | null;
  /** 1 crossed up, -1 crossed down */
  macdCross: 1 | 0 | -1 | null;
  /** 0 to 100 */
  rsi: number | null;
}

export interface Crypto15mStatus {
  enabled: boolean;
  /** A wallet is connected. */
  authed: boolean;
  /** Real orders go out now. */
  trading: boolean;
  /** Contracts */
  orderSize: number;
  maxConcurrent: number;
  env: string;
  sizing: CryptoSizing;
  stats: CryptoStats;
  open: CryptoPositionRecord[];
  recent: CryptoPositionRecord[];
  /** Why a circuit-breaker paused the engine */
  haltReason?: string | null;
  modelCalibration?: CryptoModelCalibration | null;
  byStrategy?: CryptoStrategyResult[];
}

/** What the next bet would cost. */
export interface CryptoSizing {
  mode: "fixed" | "balance_pct";
  /** Fraction of the balance */
  balancePct: number;
  /** Fraction of the balance; 0 is no limit. */
  maxLossPct: number;
  balanceUsd: number;
  estPriceCents: number;
  estContracts: number;
  estCostUsd: number;
  /** Factor from the current streak; 1 leaves the size alone. */
  streakMult?: number;
  /** May be empty */
  note: string;
}

export interface CryptoStats {
  openCount: number;
  wins: number;
  losses: number;
  realizedPnlUsd: number;
  total: number;
}

/** How often the model's confident calls came true. */
export interface CryptoModelCalibration {
  ok: boolean;
  /** Fraction */
  rate: number | null;
  /** Windows counted */
  n: number;
  /** Lower statistical bound of `rate`, fraction */
  lb: number | null;
}

export interface CryptoStrategyResult {
  strategy: string;
  wins: number;
  n: number;
  pnl_usd: number;
  fees_usd: number;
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
  error: string | null;
  filledContracts: number;
  targetContracts: number;
  avgEntryCents: number | null;
  entryLimitCents: number | null;
  costUsd: number;
  pnlUsd: number | null;
  /** ISO time */
  createdAt: string;
  /** ISO time */
  resolvedAt: string | null;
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
  strategy: string | null;
  filledContracts: number;
  avgEntryCents: number | null;
  exitReason: CryptoExitReason | null;
  status: string;
  pnlUsd: number | null;
  /** ISO time */
  createdAt: string | null;
  /** ISO time */
  resolvedAt: string | null;
}
