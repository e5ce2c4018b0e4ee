import type { AnalysisLean } from "../../../model/engine/ai";
import type {
  ChartRange,
  DataSource,
  DiscoverColumn,
  PricePoint,
  RiskLevel,
} from "../../../model/engine/terminalMarkets";
import type { OrderOrigin, StandingKind } from "../../../model/engine/terminalOrders";

/** Where a shown number came from. */
export const dataSources: Record<DataSource, string> = {
  gamma: "Gamma API",
  clob: "CLOB API",
  "clob-ws": "Our live feed",
  "data-api": "Data API",
  ledger: "Your fill ledger",
  local: "Computed locally",
};

/** The tone of the `tavrek-dot` that marks a source. */
export const dataSourceColors: Record<DataSource, string> = {
  gamma: "is-pink",
  clob: "is-accent",
  "clob-ws": "is-win",
  "data-api": "is-warn",
  ledger: "is-win",
  local: "",
};

export const chartRanges: { id: ChartRange; label: string }[] = [
  { id: "1h", label: "1H" },
  { id: "6h", label: "6H" },
  { id: "1d", label: "1D" },
  { id: "1w", label: "1W" },
  { id: "max", label: "MAX" },
];

export const discoverColumns: { id: DiscoverColumn; label: string; hint: string }[] = [
  { id: "new", label: "New", hint: "Recently listed markets" },
  { id: "closing", label: "Closing soon", hint: "Still tradable, closing soonest" },
  { id: "volume", label: "High volume", hint: "Most traded in the last 24h" },
  { id: "volatility", label: "High volatility", hint: "Biggest 24h price move" },
  { id: "watchlist", label: "Watchlist", hint: "Markets you starred" },
];

/** Who placed an order. */
export const orderOrigins: Record<OrderOrigin, string> = {
  manual: "You",
  main: "Main engine",
  crypto15m: "Crypto engine",
  copy: "Copy trading",
  script: "Your script",
  ai: "AI agent",
  external: "Placed elsewhere",
  unknown: "Unknown",
};

export const standingKindLabels: Record<StandingKind, string> = {
  stopLoss: "Stop loss",
  takeProfit: "Take profit",
  alertAbove: "Alert above",
  alertBelow: "Alert below",
};

/** What the AI's reading makes of a market's price. */
export const valuationLabels: Record<AnalysisLean, string> = {
  cheap: "Looks cheap",
  rich: "Looks rich",
  fair: "Looks about right",
  no_view: "No view",
};

/** The tone of the `tavrek-pill` that shows an order's status. */
export const orderStatusClasses: Record<string, string> = {
  submitted: "is-warn",
  partial: "is-warn",
  filled: "is-indigo",
  canceled: "",
  expired: "",
  gone: "",
  error: "is-loss",
  dry_run: "is-accent",
};

/** The tone of a log level's text. */
export const logLevelClasses: Record<string, string> = {
  DEBUG: "tavrek-missing",
  INFO: "tavrek-soft",
  WARN: "tavrek-warn",
  ERROR: "tavrek-loss",
  CRITICAL: "tavrek-loss",
};

/** How the exchange checks an order's signature, by its own number. */
export const signatureTypes: Record<number, string> = {
  0: "EOA",
  1: "POLY_PROXY",
  2: "POLY_GNOSIS_SAFE",
  3: "POLY_1271",
};

/** The tone of a risk level's `tavrek-pill`. */
export const riskLevelClasses: Record<RiskLevel, string> = {
  ok: "is-win",
  watch: "is-warn",
  risk: "is-loss",
  unknown: "is-dim",
};

/** Below this number of resolved checks, a market's resolution risk has no score. */
export const minRiskChecks = 4;

export const missingRiskScoreText = `Fewer than ${minRiskChecks} checks resolved, so no score is shown.`;

/** A price line breaks where samples lie further apart than this multiple of their median distance. */
export const gapFactor = 3;

/** Periods without trades in a price series. */
export function countGaps(points: readonly Partial<PricePoint>[]): number {
  return points.filter((point) => point.p === null).length;
}
