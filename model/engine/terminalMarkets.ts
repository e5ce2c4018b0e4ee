export type ContractSide = "yes" | "no";

export type DataSource = "gamma" | "clob" | "clob-ws" | "data-api" | "ledger" | "local";

/** Where one figure came from and how old it is. */
export interface SourceStamp {
  source: DataSource;
  ageSec: number | null;
  observedAt: string;
}

/** A figure without a stamp has no key here, or null. */
export type SourceStamps<Figure extends string> = { [F in Figure]?: SourceStamp | null };

/** A figure that no provider could produce. */
export interface UnknownField {
  field: string;
  reason: string;
}

export type MarketStatus = "open" | "active" | "closed" | "void" | "cancelled";

/** Prices are cents of the YES side. */
export interface MarketDetail {
  conditionId: string;
  title: string;
  category: string | null;
  status?: MarketStatus;
  resolvedOutcome?: ContractSide | null;
  closeTime: string | null;
  /** Negative once closed. */
  hoursToClose: number | null;
  probability: number | null;
  bid: number | null;
  ask: number | null;
  spread: number | null;
  volume24hUsd: number | null;
  liquidityUsd: number | null;
  /** The label of the YES side first. */
  outcomes?: string[];
  eventSlug: string | null;
  sources: SourceStamps<"probability" | "bid" | "ask" | "spread" | "volume24h" | "liquidity" | "closeTime">;
  unknowns: UnknownField[];
}

export interface MarketReply {
  market: MarketDetail | null;
}

export interface MarketListing extends MarketDetail {
  /** Signed move in cents. */
  priceChange1h: number | null;
  /** Signed move in cents. */
  priceChange24h: number | null;
  volumeTotalUsd: number | null;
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
  skippedForUnknown: number;
  /** Rows outside the categories asked for. */
  excluded: number;
  note: string | null;
}

export interface BookLevel {
  priceCents: number;
  /** Contracts. */
  size: number;
  notionalUsd: number;
  /** Depth from the best level down to and including this one. */
  cumulative: number;
}

/** Prices are cents of `tokenSide`; the best level comes first. */
export interface OrderBook {
  conditionId: string;
  tokenSide: ContractSide;
  bids: BookLevel[];
  asks: BookLevel[];
  bestBid: number | null;
  bestAsk: number | null;
  spreadCents: number | null;
  midCents: number | null;
  bidDepthUsd: number | null;
  askDepthUsd: number | null;
  available: boolean;
  fetchedAt: string;
  source: DataSource;
  note: string | null;
}

export type ChartRange = "1h" | "6h" | "1d" | "1w" | "max";

export interface PricePoint {
  /** Seconds since the epoch. */
  t: number;
  /** Cents, or null for a period without trades. */
  p: number | null;
}

export interface PriceHistory {
  conditionId: string;
  side: ContractSide;
  interval: ChartRange;
  points: PricePoint[];
  source: DataSource;
  /** Built from quotes that this machine received itself. */
  ownFeed: boolean;
  thin: boolean;
  note: string | null;
}

export interface TapeTrade {
  ts: string;
  side: ContractSide;
  priceCents: number | null;
  size: number | null;
  notionalUsd: number | null;
  taker: string | null;
}

export interface TradeTape {
  conditionId: string;
  trades: TapeTrade[];
  fetchedAt: string;
  note: string | null;
}

export type RiskLevel = "ok" | "watch" | "risk" | "unknown";

export interface ResolutionCheck {
  id: string;
  label: string;
  detail: string;
  level: RiskLevel;
  /** False when the check could not be made. */
  resolved: boolean;
}

export interface ResolutionRiskReport {
  conditionId: string;
  checks: ResolutionCheck[];
  resolvedCount: number;
  totalCount: number;
  /** Null while fewer than four checks are resolved. */
  score: number | null;
  scoreNote: string;
  resolverName: string | null;
  resolutionSource: string | null;
  fetchedAt: string;
}

export interface SpreadSample {
  /** Cents. */
  spread: number;
}

export interface MicrostructureReport {
  conditionId: string;
  side: ContractSide;
  points: SpreadSample[];
  medianSpreadCents: number | null;
  sampleCount: number;
  source: DataSource;
  note: string | null;
}

export interface RelatedMarket {
  conditionId: string;
  title: string;
  /** Cents. */
  probability: number | null;
  volume24hUsd: number | null;
  /** Distance to the market asked about; null unless both ask nearly the same question. */
  gapCents: number | null;
  contradicts: boolean;
}

export interface RelatedMarkets {
  conditionId: string;
  eventSlug: string | null;
  rows: RelatedMarket[];
  /** Cents, over all legs of the event, the market asked about included. */
  sumProbability: number | null;
  /** Exactly one market of the event can win. */
  negRisk: boolean | null;
  fetchedAt: string;
  note: string | null;
}

/** Prices are cents. */
export interface VenueQuote {
  title: string | null;
  probability: number | null;
  bid: number | null;
  ask: number | null;
  volume24hUsd: number | null;
  closeTime: string | null;
}

export interface KalshiQuote extends VenueQuote {
  subtitle: string | null;
  url: string;
  ticker: string;
  /** With "no" the figures are already inverted, so that both venues answer the same question. */
  side: ContractSide;
}

export interface VenuePairing {
  /** "strong", or a word for a weaker match. */
  confidence: string;
  score: number;
  for: string[];
  against: string[];
}

export interface VenuePricePoint extends PricePoint {
  /** Cents on Kalshi, or null for a period without trades. */
  k: number | null;
}

export interface CrossVenueMatch {
  conditionId: string;
  interval: ChartRange;
  polymarket: VenueQuote | null;
  kalshi: KalshiQuote | null;
  match: VenuePairing | null;
  /** Null when the pairing is too uncertain to compare prices. */
  spreadCents: number | null;
  spreadNote: string | null;
  series: VenuePricePoint[];
  overlapPeriods: number;
  historyNote: string | null;
  /** Empty when there is nothing to say. */
  venueNote: string;
  caveats: string[];
  fetchedAt: string;
  note: string | null;
}

export interface ProviderStats {
  host: string;
  purpose: string;
  calls: number;
  errors: number;
  /** Median. */
  latencyMs: number | null;
  cacheHits: number;
  cacheMisses: number;
  /** Set while the host has rate-limited us. */
  parkedUntil: string | null;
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
