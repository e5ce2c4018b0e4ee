import type { Expected, Maybe } from "./maybe";

export type ContractSide = "yes" | "no";

export type DataSource = "gamma" | "clob" | "clob-ws" | "data-api" | "ledger" | "local";

/** Where one figure came from and how old it is. */
export interface SourceStamp {
  source: DataSource;
  ageSec: Maybe<number>;
  observedAt: string;
}

/** A figure without a stamp has no key here, or null. */
export type SourceStamps<Figure extends string> = { [F in Figure]?: SourceStamp | null };

/** A figure that no provider could produce. */
export interface UnknownField {
  field: string;
  reason: Expected<string>;
}

type MarketStatus = "open" | "active" | "closed" | "void" | "cancelled";

/** Prices are cents of the YES side. */
export interface MarketDetail {
  conditionId: string;
  title: string;
  /** A word of `DiscoverCategory`. */
  category: Maybe<string>;
  status?: MarketStatus;
  resolvedOutcome?: ContractSide | null;
  closeTime: Maybe<string>;
  /** Negative once closed. */
  hoursToClose: Maybe<number>;
  probability: Maybe<number>;
  bid: Maybe<number>;
  ask: Maybe<number>;
  spread: Maybe<number>;
  volume24hUsd: Maybe<number>;
  liquidityUsd: Maybe<number>;
  /** The label of the YES side first. */
  outcomes?: string[];
  eventSlug: Maybe<string>;
  sources: SourceStamps<"probability" | "bid" | "ask" | "spread" | "volume24h" | "liquidity" | "closeTime">;
  unknowns: UnknownField[];
}

export interface MarketReply {
  market: MarketDetail | null;
}

export interface MarketListing extends MarketDetail {
  /** Signed move in cents. */
  priceChange1h: Maybe<number>;
  /** Signed move in cents. */
  priceChange24h: Maybe<number>;
  volumeTotalUsd: Maybe<number>;
}

export type DiscoverColumn = "new" | "closing" | "volume" | "volatility" | "watchlist";

export type DiscoverCategory =
  | "crypto"
  | "sports"
  | "politics"
  | "finance"
  | "tech"
  | "economics"
  | "culture"
  | "geopolitics"
  | "weather"
  | "other";

/** Null leaves a bound open, as a missing key does. */
export interface DiscoverFilters {
  minVolume24hUsd?: number | null;
  minLiquidityUsd?: number | null;
  /** Cents. */
  minProbability?: number | null;
  /** Cents. */
  maxProbability?: number | null;
  minHoursToClose?: number | null;
  maxHoursToClose?: number | null;
  categories?: DiscoverCategory[];
}

export interface DiscoverRequest {
  column: DiscoverColumn;
  limit: number;
  filters: DiscoverFilters;
}

export interface SearchRequest {
  query: string;
  limit: number;
}

export interface DiscoverResult {
  column: DiscoverColumn;
  rows: MarketListing[];
  fetchedAt: string;
  /** Rows that a numeric filter could not judge, because their figure is unknown. */
  skippedForUnknown: Expected<number>;
  /** Rows outside the categories asked for. */
  excluded: Expected<number>;
  note: Maybe<string>;
}

export interface BookLevel {
  priceCents: number;
  /** Contracts. */
  size: Expected<number>;
  notionalUsd: Expected<number>;
  /** Contracts from the best level down to and including this one. */
  cumulative: Expected<number>;
}

/** Prices are cents of `tokenSide`; the best level comes first. */
export interface OrderBook {
  conditionId: string;
  tokenSide: ContractSide;
  bids: BookLevel[];
  asks: BookLevel[];
  bestBid: Maybe<number>;
  bestAsk: Maybe<number>;
  spreadCents: Maybe<number>;
  midCents: Maybe<number>;
  bidDepthUsd: Maybe<number>;
  askDepthUsd: Maybe<number>;
  available: boolean;
  fetchedAt: string;
  source: DataSource;
  note: Maybe<string>;
}

export type ChartRange = "1h" | "6h" | "1d" | "1w" | "max";

export interface PricePoint {
  /** Seconds since the epoch. */
  t: number;
  /** Cents, or null for a period without trades. */
  p: Maybe<number>;
}

export interface PriceHistory {
  conditionId: string;
  side: ContractSide;
  interval: ChartRange;
  /**
   * Oldest first, at even distances. The line breaks, as if nothing had traded, between two that lie more than three
   * times as far apart as usual (the median).
   */
  points: PricePoint[];
  source: DataSource;
  /** Built from quotes that this machine received itself. */
  ownFeed: boolean;
  thin: boolean;
  note: Maybe<string>;
}

export interface TapeTrade {
  ts: string;
  side: ContractSide;
  priceCents: Maybe<number>;
  size: Maybe<number>;
  notionalUsd: Maybe<number>;
  taker: Maybe<string>;
}

export interface TradeTape {
  conditionId: string;
  trades: TapeTrade[];
  fetchedAt: string;
  note: Maybe<string>;
}

export type RiskLevel = "ok" | "watch" | "risk" | "unknown";

export interface ResolutionCheck {
  id: string;
  label: string;
  detail: Expected<string>;
  level: RiskLevel;
  /** False when the check could not be made. */
  resolved: boolean;
}

export interface ResolutionRiskReport {
  conditionId: string;
  checks: ResolutionCheck[];
  resolvedCount: Expected<number>;
  totalCount: Expected<number>;
  /** Null while fewer than four checks are resolved. */
  score: Maybe<number>;
  scoreNote: Expected<string>;
  resolverName: Maybe<string>;
  resolutionSource: Maybe<string>;
  fetchedAt: string;
}

interface SpreadSample {
  /** Cents. */
  spread: Expected<number>;
}

export interface MicrostructureReport {
  conditionId: string;
  side: ContractSide;
  points: SpreadSample[];
  medianSpreadCents: Maybe<number>;
  sampleCount: Expected<number>;
  source: DataSource;
  note: Maybe<string>;
}

export interface RelatedMarket {
  conditionId: string;
  title: string;
  /** Cents. */
  probability: Maybe<number>;
  volume24hUsd: Maybe<number>;
  /** Distance to the market asked about; null unless both ask nearly the same question. */
  gapCents: Maybe<number>;
  contradicts: boolean;
}

export interface RelatedMarkets {
  conditionId: string;
  eventSlug: Maybe<string>;
  rows: RelatedMarket[];
  /** Cents, over all legs of the event, the market asked about included. */
  sumProbability: Maybe<number>;
  /** Exactly one market of the event can win. */
  negRisk: boolean | null;
  fetchedAt: string;
  note: Maybe<string>;
}

/** Prices are cents. */
export interface VenueQuote {
  title: Maybe<string>;
  probability: Maybe<number>;
  bid: Maybe<number>;
  ask: Maybe<number>;
  volume24hUsd: Maybe<number>;
  closeTime: Maybe<string>;
}

export interface KalshiQuote extends VenueQuote {
  subtitle: Maybe<string>;
  url: string;
  ticker: string;
  /** With "no" the figures are already inverted, so that both venues answer the same question. */
  side: ContractSide;
}

export interface VenuePairing {
  /** "strong", or a word for a weaker match. */
  confidence: string;
  score: Expected<number>;
  for: string[];
  against: string[];
}

export interface VenuePricePoint extends PricePoint {
  /** Cents on Kalshi, or null for a period without trades. */
  k: Maybe<number>;
}

export interface CrossVenueMatch {
  conditionId: string;
  interval: ChartRange;
  polymarket: VenueQuote | null;
  kalshi: KalshiQuote | null;
  match: VenuePairing | null;
  /** Null when the pairing is too uncertain to compare prices. */
  spreadCents: Maybe<number>;
  spreadNote: Maybe<string>;
  series: VenuePricePoint[];
  overlapPeriods: Expected<number>;
  historyNote: Maybe<string>;
  /** Empty when there is nothing to say. */
  venueNote: Expected<string>;
  caveats: string[];
  fetchedAt: string;
  note: Maybe<string>;
}

export interface ProviderStats {
  host: string;
  purpose: string;
  calls: Expected<number>;
  errors: Expected<number>;
  /** Median. */
  latencyMs: Maybe<number>;
  cacheHits: Expected<number>;
  cacheMisses: Expected<number>;
  /** Set while the host has rate-limited us. */
  parkedUntil: Maybe<string>;
}

export interface ProviderHealth {
  providers: ProviderStats[];
  offline: boolean;
  fetchedAt: string;
}

export interface WatchlistEntry {
  conditionId: string;
  title: string;
}

export type WatchlistRequest = { action: "list" } | ({ action: "add" | "remove" } & WatchlistEntry);

export interface Watchlist {
  entries: WatchlistEntry[];
}
