import { isPaperPosition } from "#model/engine/isOpenPosition";
import type { BotPosition, PnlPoint, ScannerRecord } from "#model/engine/ledger";
import type { Maybe } from "#model/engine/maybe";
import { groupBy } from "#model/values/groupBy";
import { isMissing, isPositive } from "#ui/kit/formatters";

export interface HotMarket {
  ticker: string;
  title: Maybe<string>;
  wins: number;
  losses: number;
  pnlUsd: number;
}

export interface EquityPoint {
  atMs: number;
  totalUsd: number;
}

const HOUR_MS = 3_600_000;
const HOURS_SHOWN = 12;
const HOT_HOURS = 24;
const HOT_MARKETS_SHOWN = 6;
/** The point that a session begins with is written just before its start. */
const SESSION_LEAD_MS = 60_000;

/** Oldest first; the last one is the hour up to now. */
export function pnlPerHour(positions: readonly BotPosition[], nowMs: number) {
  const { settled, isPaper } = recentResults(positions, HOURS_SHOWN, nowMs);
  const byHoursAgo = groupBy(settled, (position) => Math.floor(ageMs(position, nowMs) / HOUR_MS));
  const bars = Array.from({ length: HOURS_SHOWN }, (_, index) => {
    const hoursAgo = HOURS_SHOWN - 1 - index;
    const value = sumPnl(byHoursAgo.get(hoursAgo) ?? []);
    return { label: `${new Date(nowMs - hoursAgo * HOUR_MS).getHours()}h`, value };
  });
  return { bars, isPaper };
}

/** Where the most was won or lost in the last day. */
export function hotMarkets(positions: readonly BotPosition[], nowMs: number) {
  const { settled, isPaper } = recentResults(positions, HOT_HOURS, nowMs);
  const markets = [...groupBy(settled, ({ ticker }) => ticker)]
    .map(
      ([ticker, group]): HotMarket => ({
        ticker,
        title: group[0]?.title,
        wins: group.filter(({ outcomeCorrect }) => outcomeCorrect === 1).length,
        losses: group.filter(({ outcomeCorrect }) => outcomeCorrect === 0).length,
        pnlUsd: sumPnl(group),
      }),
    )
    .sort((a, b) => Math.abs(b.pnlUsd) - Math.abs(a.pnlUsd))
    .slice(0, HOT_MARKETS_SHOWN);
  return { markets, isPaper };
}

/** The session's stretch of the series, or all of it while that stretch is too short for a line. */
export function sessionEquity(series: readonly PnlPoint[], sessionStartedAt: Maybe<string>): EquityPoint[] {
  const points = series.flatMap(({ at, totalUsd }) => {
    const atMs = Date.parse(at);
    return isMissing(totalUsd) || Number.isNaN(atMs) ? [] : [{ atMs, totalUsd }];
  });
  const fromMs = Date.parse(sessionStartedAt ?? "") - SESSION_LEAD_MS;
  const inSession = points.filter(({ atMs }) => atMs >= fromMs);
  return inSession.length >= 2 ? inSession : points;
}

/** A rate says nothing before a signal has resolved. */
export function hitRate(scanner: ScannerRecord | undefined): Maybe<number> {
  return isPositive(scanner?.resolved) ? scanner.winRate : null;
}

/** Simulated ones, `isPaper`, only while there are no real ones: no sum mixes the two. */
function recentResults(positions: readonly BotPosition[], hours: number, nowMs: number) {
  const settled = positions.filter((position) => ageMs(position, nowMs) <= hours * HOUR_MS);
  const real = settled.filter((position) => !isPaperPosition(position));
  // An order that was canceled or refused is resolved too.
  const hasRealResult = real.some(({ pnlUsd, outcomeCorrect }) => pnlUsd || !isMissing(outcomeCorrect));
  return hasRealResult
    ? { settled: real, isPaper: false }
    : { settled, isPaper: settled.some(isPaperPosition) };
}

/** NaN for a position that hasn't settled. */
function ageMs({ resolved, resolvedAt }: BotPosition, nowMs: number): number {
  return resolved && resolvedAt ? nowMs - Date.parse(resolvedAt) : Number.NaN;
}

/** To the cent: 0.3 − 0.1 − 0.2 is no loss. */
function sumPnl(positions: readonly BotPosition[]): number {
  const sumUsd = positions.reduce((sum, { pnlUsd }) => sum + (pnlUsd ?? 0), 0);
  return Math.round(100 * sumUsd) / 100 || 0;
}
