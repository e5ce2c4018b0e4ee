/*
 * Draws a backtest's profit three ways: as a running curve over the trades, by hour of day and by
 * day. The two tally charts share one component and differ only in their rows and labels. Each
 * chart sits in a card that shows a short text instead when there is nothing to draw.
 */
import { type ReactNode, useMemo } from "react";
import type { BacktestTally, CryptoBacktestResult, EquityPoint } from "#model/engine/backtests";
import { Card } from "#ui/kit/Card";
import { BarChart } from "#ui/kit/charts/BarChart";
import { LineChart } from "#ui/kit/charts/LineChart";
import { pickTicks } from "#ui/kit/charts/pickTicks";
import { type AxisRange, rangeOf } from "#ui/kit/charts/plotData";
import { formatGrouped, formatPnlUsd, isMissing, missingMark } from "#ui/kit/formatters";
import { formatWins } from "./BacktestFigures";
import { formatIsoMinute } from "./formatIsoMinute";

interface ChartCardProps {
  title: string;
  hint: string;
  /**
   * When true, the children are not rendered, so a chart is not asked to draw an empty result.
   */
  isEmpty: boolean;
  children: ReactNode;
}

interface TallyChartProps<Tally> extends Pick<ChartCardProps, "title" | "hint"> {
  tallies: readonly Tally[];
  /** Must keep its identity between renders. */
  labelOf: (tally: Tally) => string;
}

/** Where the labels of the equity curve stand, as shares of its width. */
const LABEL_PLACES = [0.1, 0.3, 0.5, 0.7, 0.9];
/** Free height above and below the curve. */
const HEADROOM = 0.06;

/** When the profit came: in the order of the trades, by hour and by day. */
export function BacktestCharts({ result }: { result: CryptoBacktestResult }) {
  // The label functions passed below are defined at module level; inline ones would be new on each
  // render and make the bars be computed again. An empty equity list also counts as empty, since
  // every holds for no points.
  return (
    <>
      <ChartCard
        title="Equity over time"
        hint="Cumulative P&L in trade order. A healthy strategy climbs steadily; one big step means one event carried it."
        isEmpty={result.equity.every(({ value }) => isMissing(value))}
      >
        <EquityCurve points={result.equity} />
      </ChartCard>
      <div className="tavrek-halves">
        <TallyChart
          title="P&L by hour of day (UTC)"
          hint="Do the first hours of the day earn and the last ones lose? Green bars earn, red bars bleed, thin bars are noise."
          tallies={result.byHourUtc}
          labelOf={hourLabel}
        />
        <TallyChart
          title="P&L by day"
          hint="Consistency across days matters more than the total."
          tallies={result.byDay}
          labelOf={dayLabel}
        />
      </div>
    </>
  );
}

function ChartCard({ title, hint, isEmpty, children }: ChartCardProps) {
  return (
    <Card className="is-column" header={title}>
      <div className="tavrek-card-body backtest-chart">
        <p className="tavrek-hint">{hint}</p>
        {isEmpty ? <div className="tavrek-empty is-chart">No trades to draw.</div> : children}
      </div>
    </Card>
  );
}

function EquityCurve({ points }: { points: readonly EquityPoint[] }) {
  const { xs, lines, yRange } = useMemo(() => {
    // A missing value becomes null instead of being removed, so each value keeps the index that
    // its label uses.
    const values = points.map(({ value }) => (isMissing(value) ? null : value));
    // The 0 keeps the break-even line in view even if the curve never touches it. Values from 10
    // to 50 give 0 to 50, and with 3 of headroom on each side the axis runs from -3 to 53.
    const [min, max] = rangeOf([0, ...values]);
    const headroom = (max - min) * HEADROOM;
    return {
      xs: points.map((_, index) => index),
      lines: [{ name: "P&L", values }],
      yRange: [min - headroom, max + headroom] satisfies AxisRange,
    };
  }, [points]);
  // A point without a time is labelled by its place, counted from 1.
  const labelAt = (index: number) =>
    points[index]?.at ? formatIsoMinute(points[index].at) : String(index + 1);
  // With 11 points the labels stand at indexes 1, 3, 5, 7 and 9. With 3 points the shares round to
  // 0, 1, 1, 1 and 2, and the Set reduces them to three labels.
  const labelled = new Set(LABEL_PLACES.map((share) => Math.round(share * (points.length - 1))));
  return (
    <LineChart
      label="Equity over time"
      xs={xs}
      lines={lines}
      yRange={yRange}
      xTicks={[...labelled].map((at) => ({ at, label: labelAt(at) }))}
      yTicks={pickTicks(yRange, formatUsdTick).map((tick) => ({ ...tick, isDashed: tick.at === 0 }))}
      formatHeading={labelAt}
      formatValue={formatPnlUsd}
    />
  );
}

function TallyChart<Tally extends BacktestTally>({ title, hint, tallies, labelOf }: TallyChartProps<Tally>) {
  // A missing P&L is drawn as a bar of 0 to keep its slot. The value text reads the tally by index
  // instead, so it works from the original figure and not from that 0.
  const bars = useMemo(
    () =>
      tallies.map((tally) => ({ label: labelOf(tally), value: isMissing(tally.pnlUsd) ? 0 : tally.pnlUsd })),
    [tallies, labelOf],
  );
  // Rows without trades or without a P&L do not count, so a list of such rows gets the empty text
  // instead of flat bars.
  return (
    <ChartCard
      title={title}
      hint={hint}
      isEmpty={tallies.every(({ n, pnlUsd }) => n === 0 || isMissing(pnlUsd))}
    >
      <BarChart
        label={title}
        name="P&L"
        bars={bars}
        formatTick={formatUsdTick}
        formatValue={(_, index) => `${formatPnlUsd(tallies[index]?.pnlUsd)} (${formatWins(tallies[index])})`}
      />
    </ChartCard>
  );
}

/**
 * Hour 7 gives 07:00.
 */
function hourLabel({ hour }: { hour: number }): string {
  return isMissing(hour) ? missingMark : `${String(hour).padStart(2, "0")}:00`;
}

/**
 * Cuts the first five characters, so 2025-03-09 becomes 03-09.
 */
function dayLabel({ day }: { day: string }): string {
  return day ? String(day).slice(5) : missingMark;
}

/**
 * The sign goes before the dollar sign, so the number is formatted without it. Whole amounts get
 * no decimals and others two: 40 gives $40, and -2.5 gives -$2.50.
 */
function formatUsdTick(usd: number): string {
  const decimals = Number.isInteger(usd) ? 0 : 2;
  return `${usd < 0 ? "-" : ""}$${formatGrouped(Math.abs(usd), decimals, decimals)}`;
}
