/*
 * Fixed tables and numbers for the trading screens: refresh intervals, sortable columns, order
 * types, tabs and CSS tones. Nothing here runs or keeps state. Tables typed as a `Record` over an
 * engine union must cover every member, so a new member stops the type check until it has an
 * entry. The arrays carry no such check, and their order is part of the data.
 */
import type { AnalysisLean } from "../../../model/engine/ai";
import type { DiscoverCategory, MarketListing } from "../../../model/engine/terminalMarkets";
import type { OrderType, StandingKind } from "../../../model/engine/terminalOrders";
import type { RecordOutcome } from "../../../model/engine/terminalPortfolio";

/**
 * In milliseconds: 20 s, against 4 s for a market and 12 s for the position.
 */
export const discoverRefreshMs = 20_000;
export const marketRefreshMs = 4_000;
/** Of the user's position on the market page. */
export const positionHereRefreshMs = 12_000;

/** Rows of a Discover column that fills the page. */
export const discoverColumnLimit = 100;

export interface DiscoverSortColumn {
  /**
   * Tied to the listing's own fields, so renaming one there breaks the type check here instead of
   * leaving a column without values.
   */
  key: keyof MarketListing;
  header: string;
  isNumeric: boolean;
  hint?: string;
  /** What the first click on the header does; the next one turns it round. */
  ascendsFirst: boolean;
}

/**
 * Title, spread and closing time start ascending, which puts the tightest spread and the soonest
 * close on top. The others start with the largest value. Price moves are signed, so moves of 3, -8
 * and 1 first read 3, 1, -8: the steepest fall comes last, not near the top.
 */
export const discoverSortColumns: readonly DiscoverSortColumn[] = [
  { key: "title", header: "Market", isNumeric: false, ascendsFirst: true },
  {
    key: "probability",
    header: "Price",
    isNumeric: true,
    hint: "YES probability, cents",
    ascendsFirst: false,
  },
  {
    key: "priceChange1h",
    header: "1H",
    isNumeric: true,
    hint: "Signed price move over the last hour",
    ascendsFirst: false,
  },
  {
    key: "priceChange24h",
    header: "24H",
    isNumeric: true,
    hint: "Signed price move over the last day",
    ascendsFirst: false,
  },
  { key: "volume24hUsd", header: "Vol 24h", isNumeric: true, ascendsFirst: false },
  { key: "volumeTotalUsd", header: "Vol total", isNumeric: true, ascendsFirst: false },
  { key: "liquidityUsd", header: "Liquidity", isNumeric: true, ascendsFirst: false },
  {
    key: "spread",
    header: "Spread",
    isNumeric: true,
    hint: "Ask minus bid. Never a half-spread",
    ascendsFirst: true,
  },
  { key: "hoursToClose", header: "Closes", isNumeric: true, ascendsFirst: true },
];

/**
 * The element type rejects an unknown category but does not notice a missing one.
 */
export const discoverCategories: readonly DiscoverCategory[] = [
  "crypto",
  "sports",
  "politics",
  "finance",
  "tech",
  "economics",
  "culture",
  "geopolitics",
  "weather",
  "other",
];

/** The tone of the `tavrek-pill` that shows the AI's view of a price. */
export const valuationClasses: Record<AnalysisLean, string> = {
  cheap: "is-win",
  rich: "is-loss",
  fair: "",
  no_view: "is-dim",
};

/**
 * With 60 of 100 shares on offer at the price, FAK takes 60 and drops 40, GTC leaves the 40
 * resting, and FOK takes none.
 */
export const orderTypes: readonly { id: OrderType; label: string; hint: string }[] = [
  {
    id: "FAK",
    label: "Marketable",
    hint: "Crosses now at your price or better; the remainder is killed, never rested.",
  },
  {
    id: "GTC",
    label: "Limit",
    hint: "Rests on the book until filled or cancelled. Fills as maker pay no fee — but nothing fills until someone takes your price.",
  },
  {
    id: "FOK",
    label: "All or none",
    hint: "Fills the whole size immediately or is killed entirely.",
  },
];

export const defaultOrderType: OrderType = "FAK";

/** How far below the best bid a position may be sold, in cents. */
export const sellSlippageChoices = [1, 2, 5, 10] as const;
/**
 * Keep this among `sellSlippageChoices`; the compiler does not compare the two. With a best bid of
 * 40 cents, 5 allows a sale down to 35.
 */
export const defaultSellSlippageCents = 5;

/** In the order of the form. */
export const standingKinds: readonly StandingKind[] = ["stopLoss", "takeProfit", "alertAbove", "alertBelow"];

/**
 * `as const` keeps each id a literal. Without it `TrackTab` would widen to `string` and accept a
 * misspelled tab.
 */
export const trackTabs = [
  { id: "positions", label: "Positions" },
  { id: "orders", label: "Resting orders" },
  { id: "standing", label: "Standing instructions" },
  { id: "fills", label: "Fill ledger" },
  { id: "log", label: "Order log" },
  { id: "paper", label: "Paper" },
] as const;

export type TrackTab = (typeof trackTabs)[number]["id"];

export const settledOutcomeLabels: Record<RecordOutcome, { label: string; tone: string }> = {
  won: { label: "Won", tone: "tavrek-win" },
  lost: { label: "Lost", tone: "tavrek-loss" },
  closedOut: { label: "Closed out", tone: "tavrek-muted" },
  unknown: { label: "Unknown", tone: "tavrek-warn" },
};
