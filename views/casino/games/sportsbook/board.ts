import type { Maybe } from "#model/engine/maybe";
import type { ContractSide, MarketDetail } from "#model/engine/terminalMarkets";
import { asText } from "#model/values/asText";
import { isMissing } from "#ui/kit/formatters";
import type { SportsbookFeed } from "../../../kit/liveView";

export interface SportsbookRow {
  conditionId: string;
  title: string;
  event: string | null;
  yesLabel: string;
  noLabel: string;
  /** Null when nobody offers that side. */
  yesCents: number | null;
  noCents: number | null;
  volume24hUsd: number | null;
  hoursToClose: number | null;
}

export interface SportsbookBoard {
  rows: readonly SportsbookRow[];
  /** When the rows were read, in milliseconds since the epoch. */
  at: number | null;
  /** Shown in place of rows. */
  note: string | null;
  /** The prices are the practice engine's, not Polymarket's. */
  isPractice?: boolean;
}

export const SPORTSBOOK_PAGE_ROWS = 9;

export const BOARD_LOADING_NOTE = "Loading Polymarket’s sports markets…";

export const LOADING_BOARD: SportsbookBoard = { rows: [], at: null, note: BOARD_LOADING_NOTE };

const MIN_OFFERED_CENTS = 3;
const MAX_OFFERED_CENTS = 97;
const CLOSING_SOON_HOURS = 7 * 24;

/** The board after a read. A read that failed (null) leaves the last rows standing. */
export function nextBoard(board: SportsbookBoard, feed: SportsbookFeed | null): SportsbookBoard {
  if (!feed)
    return board.rows.length > 0 ? board : { ...board, note: "Polymarket could not be read just now" };
  const rows = pickSportsbookRows(feed.rows);
  const emptyNote = rows.length === 0 ? "No sports markets with a price right now" : null;
  return { rows, at: feed.note === null ? feed.at : null, note: feed.note ?? emptyNote };
}

export function pickSportsbookRows(
  markets: readonly MarketDetail[],
  limit = 40,
  perEvent = 2,
): SportsbookRow[] {
  const rowsById = new Map<string, SportsbookRow>();
  for (const row of markets.map(normalizeSportsMarket)) {
    if (row && isPricedRow(row) && !rowsById.has(row.conditionId)) rowsById.set(row.conditionId, row);
  }
  const countByEvent = new Map<string, number>();
  const fitsItsEvent = ({ event }: SportsbookRow) => {
    if (event === null) return true;
    const count = (countByEvent.get(event) ?? 0) + 1;
    countByEvent.set(event, count);
    return count <= perEvent;
  };
  return [...rowsById.values()].sort(compareRows).filter(fitsItsEvent).slice(0, limit);
}

function normalizeSportsMarket(market: Maybe<MarketDetail>): SportsbookRow | null {
  if (!market?.conditionId || market.resolvedOutcome) return null;
  if (market.status && market.status !== "open" && market.status !== "active") return null;
  const hoursToClose = isMissing(market.hoursToClose) ? null : market.hoursToClose;
  if (hoursToClose !== null && hoursToClose < 0) return null;

  // Whoever bids for Yes offers No at the complement.
  const bid = sportsCents(market.bid);
  const noCents = bid === null ? null : sportsCents(Math.round((100 - bid) * 10) / 10);
  const yesCents = sportsCents(market.ask);
  if (yesCents === null && noCents === null) return null;

  const outcomes = Array.isArray(market.outcomes) && market.outcomes.length >= 2 ? market.outcomes : [];
  return {
    conditionId: market.conditionId,
    title: market.title || market.conditionId,
    event: asText(market.eventSlug) || null,
    yesLabel: asText(outcomes[0]) || "Yes",
    noLabel: asText(outcomes[1]) || "No",
    yesCents,
    noCents,
    volume24hUsd: isMissing(market.volume24hUsd) ? null : market.volume24hUsd,
    hoursToClose,
  };
}

/** A price that can be bought at: strictly between 0 and 100. */
function sportsCents(cents: Maybe<number>): number | null {
  return !isMissing(cents) && cents > 0 && cents < 100 ? cents : null;
}

/** A game that is as good as decided is not offered. */
function isPricedRow(row: Pick<SportsbookRow, "yesCents" | "noCents">): boolean {
  return [row.yesCents, row.noCents].some(
    (cents) => cents !== null && cents >= MIN_OFFERED_CENTS && cents <= MAX_OFFERED_CENTS,
  );
}

export function sideCents(row: SportsbookRow, side: ContractSide): number | null {
  return side === "yes" ? row.yesCents : row.noCents;
}

export function sideLabel(row: SportsbookRow, side: ContractSide): string {
  return side === "yes" ? row.yesLabel : row.noLabel;
}

/** Time has gone by since the list was read. Not above 0 once the market has closed. */
export function hoursLeft(
  { hoursToClose }: SportsbookRow,
  at: number | null,
  now = Date.now(),
): number | null {
  return hoursToClose === null || at === null ? hoursToClose : hoursToClose - (now - at) / 3_600_000;
}

/** What closes soon comes first, the soonest on top; the rest follows by volume. */
function compareRows(a: SportsbookRow, b: SportsbookRow): number {
  const [hoursA, hoursB] = [hoursIfSoon(a), hoursIfSoon(b)];
  if (hoursA === null && hoursB === null) return (b.volume24hUsd ?? -1) - (a.volume24hUsd ?? -1);
  return (hoursA ?? Number.POSITIVE_INFINITY) - (hoursB ?? Number.POSITIVE_INFINITY);
}

function hoursIfSoon({ hoursToClose }: SportsbookRow): number | null {
  return hoursToClose !== null && hoursToClose <= CLOSING_SOON_HOURS ? hoursToClose : null;
}
