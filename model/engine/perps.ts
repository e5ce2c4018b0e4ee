/** ISO text, or milliseconds since the epoch */
export type PerpsTime = string | number;

export interface PerpsActionResult {
  ok: boolean;
  message: string;
}

/** Every market of the exchange, readable without a linked account. */
export interface PerpsBoard {
  ok: boolean;
  /** Why the board could not be built */
  error: string | null;
  markets: PerpsBoardMarket[];
  /** Reward pool of one market per day */
  poolPerMarketUsd: number;
  dailyPoolUsd: number;
  /** Markets that share the pool */
  activeMarkets: number;
  exchangeVol7dUsd: number;
  /** Fraction of the exchange's volume sampled so far */
  volumeCoverage: number;
  /** Maker volume of 7 days that earns rewards */
  makerVol7dNeededUsd: number;
  /** Reward score of one side of the user's quote */
  myQuoteScore: number;
  /** Milliseconds since the epoch */
  fetchedAt: number;
}

export type PerpsCategory = "crypto" | "index" | "commodity" | "equity";

/** Null figures: the market's depth has not been sampled yet. */
export interface PerpsBoardMarket {
  instrumentId: string;
  /** As the user types it, such as "BTC-USD" */
  symbol: string;
  displaySymbol: string;
  category: PerpsCategory;
  /** Takes only orders that close a position */
  closeOnly: boolean;
  /** Per day, at the user's size and distance */
  estRewardUsd: number | null;
  /** Everyone else's reward-weighted depth near mid */
  competingScore: number | null;
  spreadBps: number | null;
  avgDailyVolUsd: number;
  openInterestUsd: number;
  /** Percent per year */
  fundingAprPct: number | null;
  /** Signed gap between book mid and index price */
  indexDevBps: number | null;
  maxLeverage: number;
  midPrice: number | null;
}

export interface PerpsStatus {
  /** Live quotes rest on the book now. */
  trading: boolean;
  link: PerpsLink | null;
  account: PerpsAccount | null;
  markets: PerpsMarketState[] | null;
  recentFills: PerpsFill[] | null;
  today: PerpsToday | null;
  /** As the exchange counts it */
  stats7d: PerpsMakerStats | null;
  /** As the engine counts it from its own fills */
  localWeek: { makerVolumeUsd: number } | null;
  rewards: PerpsReward[] | null;
  feed: PerpsFeed | null;
  /** Why a breaker paused all quoting */
  haltReason: string | null;
  lastError: string | null;
}

export interface PerpsLink {
  linked: boolean;
  /** An earlier link ran out. */
  expired: boolean;
  /** A wallet key is saved. */
  walletPresent: boolean;
  /** The signer's address */
  owner: string | null;
  /** When the trading key ends */
  expiresAt: PerpsTime | null;
  renewError: string | null;
}

export interface PerpsAccount {
  equityUsd: number;
  availableMarginUsd: number;
  positionValueUsd: number;
  /** 0 to 6 */
  feeTier: number;
  inLiquidation: boolean;
}

export interface PerpsToday {
  volumeUsd: number;
  feesUsd: number;
  netPnlUsd: number;
}

export interface PerpsMakerStats {
  makerVolumeUsd: number;
  /** Fraction of the exchange's maker volume */
  makerShare: number | null;
}

/** Dollars, under one of the two names, as a number or a decimal text */
export interface PerpsReward {
  amount?: number | string;
  reward?: number | string;
}

export interface PerpsFeed {
  connected: boolean;
  /** Markets that the feed follows */
  subscribed: string[];
  /** Updates received */
  messages: number;
  lastMessageAgoSec: number | null;
}

export interface PerpsMarketState {
  instrumentId: string;
  symbol: string;
  state: PerpsQuoteState;
  /** Among the markets that the engine picked */
  selected: boolean;
  mid: number | null;
  /** "live" for the live feed, another word for a book read */
  priceSource: string | null;
  note: string | null;
  /** On the book now */
  resting: PerpsQuote[];
  /** What the engine would rest */
  desired: PerpsQuote[];
  competingScore: number | null;
  /** Signed */
  positionQty: number;
  positionValueUsd: number | null;
  unrealizedPnlUsd: number | null;
  /** One minute after recent maker fills; above 0 is in the account's favour. */
  avgMarkoutBps: number | null;
  /** Fills behind `avgMarkoutBps` */
  markoutN: number;
  todayVolumeUsd: number;
  todayFills: number;
  todayPnlUsd: number;
}

/** `off` is a preview: the engine is switched off. Engines may send words that this list does not know. */
export type PerpsQuoteState =
  "quoting" | "pulled" | "blocked" | "killed" | "halted" | "error" | "off" | "idle";

export interface PerpsQuote {
  /** A bid; otherwise an ask */
  buy: boolean;
  price: number;
}

export interface PerpsFill {
  tradeId: string;
  ts: PerpsTime;
  symbol: string;
  /** "long" is a buy, anything else a sell. */
  side: string;
  taker: boolean;
  price: number;
  /** Dollars, like `fee` and `pnl` */
  notional: number;
  fee: number;
  pnl: number;
  /** Null until one minute after the fill; above 0 is in the account's favour. */
  markoutBps: number | null;
}
