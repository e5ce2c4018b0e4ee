/*
 * Turns price samples into the lines, time ticks and markers of a `LineChart` with a fixed scale
 * in cents. A single venue's points first get their breaks marked and are then extended to the
 * current price; a comparison's points are drawn as they come. The same prepared points feed the
 * chart and the note below it, so the breaks counted are the ones in the line.
 */
import { useMemo } from "react";
import type { PricePoint, VenuePricePoint } from "#model/engine/terminalMarkets";
import { LineChart } from "../charts/LineChart";
import { pickTimeTicks } from "../charts/pickTimeTicks";
import { type AxisRange, type AxisTick, rangeOf } from "../charts/plotData";
import { formatCents1, formatDateTime } from "../formatters";
import { countGaps, endInPrice, markPriceGaps } from "./markPriceGaps";

/**
 * `cents` is on the chart's scale of 0 to 100; a marker beyond it is not shown.
 */
export interface PriceMarker {
  cents: number;
  label: string;
  tone: "good" | "bad" | "neutral";
}

export interface PriceHistoryChartProps {
  points: readonly PricePoint[];
  /** The price of now, in which the line ends. */
  now?: PricePoint | null;
  height?: number;
  markers?: readonly PriceMarker[];
  /** A second venue. Its data carries the prices of both and takes the place of `points`. */
  overlay?: { label: string; data: readonly VenuePricePoint[] } | null;
}

/**
 * Fixed rather than fitted to the data, so a move from 50 to 52 looks as small as it is.
 */
const centsRange: AxisRange = [0, 100];
const centsTicks: AxisTick[] = [0, 25, 50, 75, 100].map((at) => ({
  at,
  label: String(at),
  isDashed: at === 50,
}));
const markerTones = { good: "win", bad: "loss", neutral: undefined } as const;

/** The price of one side over time, in cents. Nothing is drawn across periods without trades. */
export function PriceHistoryChart(props: PriceHistoryChartProps) {
  const { points, now = null, height = 220, markers = [], overlay } = props;
  // An overlay whose data is still empty counts as none, so the chart keeps showing `points`.
  const comparison = overlay?.data.length ? overlay : null;
  const venuePoints = comparison?.data;
  const otherVenue = comparison?.label;

  // Breaks are marked before the current price is added, which has a more patient rule of its own.
  // With samples 10 s apart, a price 45 s after the last would be cut off by the 30 s limit for
  // samples, but `endInPrice` allows at least 60 s. With a comparison, `now` is not used.
  const prices = useMemo(
    () => venuePoints ?? endInPrice(markPriceGaps(points), now),
    [venuePoints, points, now],
  );
  const chart = useMemo(() => {
    // Times are in seconds; the heading multiplies them by 1000 for `formatDateTime`.
    const xs = prices.map(({ t }) => t);
    const lines = [{ name: "Polymarket", values: prices.map(({ p }) => p ?? null) }];
    // Both lines share `xs`, so each needs one value per point, null where that venue has none.
    if (venuePoints) lines.push({ name: otherVenue ?? "", values: venuePoints.map(({ k }) => k ?? null) });
    return { xs, lines, xTicks: pickTimeTicks(rangeOf(xs)) };
  }, [prices, venuePoints, otherVenue]);

  // Has to stay below the hooks, which must run at every render, with or without prices.
  if (prices.length === 0) return <div className="tavrek-empty is-chart">No price history</div>;
  return (
    <div className="tavrek-stack">
      <LineChart
        {...chart}
        label="Price history"
        yRange={centsRange}
        yTicks={centsTicks}
        markers={markers.map(({ cents, label, tone }) => ({ at: cents, label, tone: markerTones[tone] }))}
        formatHeading={(index) => formatDateTime((chart.xs[index] ?? 0) * 1000)}
        formatValue={(cents) => (cents === null ? "no trades" : formatCents1(cents))}
        heightPx={height}
      />
      {comparison ? <VenueLegend otherVenue={comparison.label} /> : <GapNote count={countGaps(prices)} />}
    </div>
  );
}

function VenueLegend({ otherVenue }: { otherVenue: string }) {
  return (
    <p className="tavrek-sources">
      <span>
        <i className="tavrek-swatch" />
        Polymarket
      </span>
      <span>
        <i className="tavrek-swatch is-second" />
        {otherVenue}
      </span>
      <span>Breaks in either line are periods that venue did not trade.</span>
    </p>
  );
}

/**
 * For a single venue only: the count treats a run of points without a price as one break.
 */
function GapNote({ count }: { count: number }) {
  if (count === 0) return null;
  return (
    <p className="tavrek-hint">
      {count} {count === 1 ? "break" : "breaks"} in the line — periods with no trades. Nothing is drawn across
      them.
    </p>
  );
}
