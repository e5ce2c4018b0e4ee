import { useMemo } from "react";
import type {
  ChartRange,
  ContractSide,
  PriceHistory,
  PricePoint,
  VenuePricePoint,
} from "#model/engine/terminalMarkets";
import { LoadingNote } from "#ui/kit/LoadingNote";
import { PriceHistoryChart, type PriceMarker } from "#ui/kit/market/PriceHistoryChart";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { nameRange } from "./chartRanges";
import { complement } from "./quoteSide";
import type { CrossVenue } from "./useCrossVenue";

export interface PriceChartProps {
  history: PriceHistory | null;
  /** The price above the chart. */
  now: PricePoint | null;
  /** Why the last request failed. */
  problem?: string | null;
  side: ContractSide;
  range: ChartRange;
  venues: CrossVenue;
  /** The price in the order ticket. */
  limitCents: number | null;
}

/** The price of the viewed side over time, with that of the second venue while the two are compared. */
export function PriceChart({ history, now, problem, side, range, venues, limitCents }: PriceChartProps) {
  // After a change of sides, the line of the other one serves until the next arrives.
  const points = useMemo(
    () => (history && history.side !== side ? complementPoints(history.points) : history?.points),
    [history, side],
  );
  const match = venues.result;
  const overlay = useMemo(() => {
    if (!match?.kalshi || match.interval !== range) return null;
    const { kalshi, series } = match;
    return { label: `Kalshi · ${kalshi.ticker}`, data: side === "yes" ? series : complementPoints(series) };
  }, [match, side, range]);

  if (!history || !points) {
    return (
      <div className="tavrek-chart-wait">
        <LoadingNote text="Loading chart…" problem={problem} />
      </div>
    );
  }
  const markers: PriceMarker[] =
    limitCents === null ? [] : [{ cents: limitCents, label: "your limit", tone: "neutral" }];
  // After a change of range, the old line stays until the new one arrives.
  const isOtherRange = history.interval !== range;
  return (
    <>
      <div className="tavrek-chart" aria-busy={isOtherRange}>
        <PriceHistoryChart points={points} now={now} overlay={overlay} markers={markers} />
      </div>
      {isOtherRange && problem && (
        <NoticeBox tone="warn">
          {nameRange(range)} could not be loaded, so this is still {nameRange(history.interval)}: {problem}
        </NoticeBox>
      )}
      <HistoryNote history={history} />
      {match && !match.kalshi && <NoticeBox>{match.note || "No counterpart found."}</NoticeBox>}
    </>
  );
}

function HistoryNote({ history: { note, thin, points } }: { history: PriceHistory }) {
  const text = note || (thin && `Only ${points.length} points — thin, but real.`);
  return <NoticeBox tone={thin ? "warn" : "info"}>{text}</NoticeBox>;
}

/** A price line in the terms of the other side, with that of the second venue if there is one. */
function complementPoints<Point extends PricePoint & Partial<VenuePricePoint>>(
  points: readonly Point[],
): Point[] {
  return points.map((point) => ({
    ...point,
    p: complement(point.p),
    ...(point.k !== undefined && { k: complement(point.k) }),
  }));
}
