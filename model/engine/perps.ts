import type { Expected, Maybe } from "./maybe";

/** ISO text, or milliseconds since the epoch */
type PerpsTime = string | number;

export interface PerpsActionResult {
  ok: boolean;
  message: string;
}

/** Every market of the exchange, readable without a linked account. */
export interface PerpsBoard {
  ok: boolean;
  /** Why the board could not be built */
  error: Maybe<string>;
  markets: PerpsBoardMarket[];
  /** Reward pool of one market per day */
  poolPerMarketUsd: Expected<number>;
  dailyPoolUsd: Expected<number>;
  /** Markets that share the pool */
  activeMarkets: Expected<number>;
  exchangeVol7dUsd: Expected<number>;
  /** Fraction of the exchange's volume sampled so far */
  volumeCoverage: Expected<number>;
  /** Maker volume of 7 days that earns rewards */
  makerVol7dNeededUsd: Expected<number>;
  /** Reward score of one side of the user's quote */
  myQuoteScore: Expected<number>;
  /** Milliseconds since the epoch */
  fetchedAt: Expected<number>;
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
  estRewardUsd: Maybe<number>;
  /** Everyone else's reward-weighted depth near mid */
  competingScore: Maybe<number>;
  spreadBps: Maybe<number>;
  avgDailyVolUsd: Expected<number>;
  openInterestUsd: Expected<number>;
  /** Percent per year */
  fundingAprPct: Maybe<number>;
  /** Signed gap between book mid and index price */
  indexDevBps: Maybe<number>;
  maxLeverage: Expected<number>;
  midPrice: Maybe<number>;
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
  haltReason: Maybe<string>;
  /** Why the settings leave nothing to quote */
  idleReason?: string | null;
  lastError: Maybe<string>;
}

export interface PerpsLink {
  linked: boolean;
  /** An earlier link ran out. */
  expired: boolean;
  /** A wallet key is saved. */
  walletPresent: boolean;
  /** The signer's address */
  owner: Maybe<string>;
  /** When the trading key ends */
  expiresAt: PerpsTime | null;
  renewError: Maybe<string>;
}

export interface PerpsAccount {
  equityUsd: Expected<number>;
  availableMarginUsd: Expected<number>;
  positionValueUsd: Expected<number>;
  /** 0 to 6 */
  feeTier: Expected<number>;
  inLiquidation: boolean;
}

export interface PerpsToday {
  volumeUsd: Expected<number>;
  feesUsd: Expected<number>;
  netPnlUsd: Expected<number>;
}

interface PerpsMakerStats {
  makerVolumeUsd: Expected<number>;
  /** Fraction of the exchange's maker volume */
  makerShare: Maybe<number>;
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
  messages: Expected<number>;
  lastMessageAgoSec: Maybe<number>;
}

export interface PerpsMarketState {
  instrumentId: string;
  symbol: string;
  state: PerpsQuoteState;
  /** Among the markets that the engine picked */
  selected: boolean;
  mid: Maybe<number>;
  /** "live" for the live feed, another word for a book read */
  priceSource: Maybe<string>;
  note: Maybe<string>;
  /** On the book now */
  resting: PerpsQuote[];
  /** What the engine would rest */
  desired: PerpsQuote[];
  competingScore: Maybe<number>;
  /** Signed */
  positionQty: Expected<number>;
  positionValueUsd: Maybe<number>;
  unrealizedPnlUsd: Maybe<number>;
  /** One minute after recent maker fills; above 0 is in the account's favour. */
  avgMarkoutBps: Maybe<number>;
  /** Fills behind `avgMarkoutBps` */
  markoutN: Expected<number>;
  todayVolumeUsd: Expected<number>;
  todayFills: Expected<number>;
  todayPnlUsd: Expected<number>;
}

/** `off` is a preview: the engine is switched off. Engines may send words that this list does not know. */
export type PerpsQuoteState =
  "quoting" | "pulled" | "blocked" | "killed" | "halted" | "error" | "off" | "idle";

export interface PerpsQuote {
  /** A bid; otherwise an ask */
  buy: boolean;
  price: Expected<number>;
}

export interface PerpsFill {
  tradeId: string;
  ts: PerpsTime;
  symbol: string;
  /** "long" is a buy, anything else a sell. */
  side: string;
  taker: boolean;
  price: Expected<number>;
  /** Dollars, like `fee` and `pnl` */
  notional: Expected<number>;
  fee: Expected<number>;
  pnl: Expected<number>;
  /** Null until one minute after the fill; above 0 is in the account's favour. */
  markoutBps: Maybe<number>;
}
