/*
 * Draws the equity curve from the series its parent has read. Points without a total are dropped
 * first, and what remains decides between the chart and an empty note, and gives the captions
 * their hours and count. The samples then go through plotSamples, which prepares times, values and
 * axis for LineChart.
 */
import { useMemo } from "react";
import type { PnlPoint } from "#model/engine/ledger";
import { AsOf } from "#ui/kit/AsOf";
import { Card } from "#ui/kit/Card";
import { LineChart } from "#ui/kit/charts/LineChart";
import { pickTicks } from "#ui/kit/charts/pickTicks";
import { type AxisRange, rangeOf } from "#ui/kit/charts/plotData";
import { formatAgo, isMissing, missingMark } from "#ui/kit/formatters";
import { formatCount } from "#ui/kit/shortFormatters";
import { EmptyList } from "#ui/shell/records/EmptyList";
import type { EngineData } from "#ui/shell/store/useEngineData";
import { MAX_HOURS } from "./equitySeries";

/**
 * With fewer samples than this the card shows its empty note instead of a curve.
 */
const MIN_SAMPLES = 3;
/** The axis' least span, so that small moves don't look like large ones. */
const MARGIN_USD = 5;

const HOUR_MS = 3_600_000;

export function EquityCard({ series }: { series: EngineData<PnlPoint[]> }) {
  // Null means that no series has been read. It hides both captions and keeps the empty note from
  // saying "Not enough data yet" about data that hasn't arrived.
  const { last } = series;
  // Memoized because the result is itself a dependency: a new array on each render would make
  // EquityCurve plot again each time.
  const samples = useMemo(() => last?.filter(({ totalUsd }) => !isMissing(totalUsd)) ?? [], [last]);
  // Measured from the first sample that has a total, so leading points without one don't lengthen
  // the caption.
  const hours = spannedHours(samples[0]?.at, Date.now());
  return (
    <Card
      className="is-two is-column tavrek-dashboard-card tavrek-equity"
      header={
        <>
          <h3>Equity curve</h3>
          <AsOf at={series.asOf} />
          {last && <span className="tavrek-hint">Last {hours}h</span>}
          {last && <span className="tavrek-hint">{formatCount(samples.length, "sample")}</span>}
        </>
      }
    >
      <div className="tavrek-card-body">
        {samples.length >= MIN_SAMPLES ? (
          <EquityCurve samples={samples} hours={hours} />
        ) : (
          <EmptyList
            isLoaded={last !== null}
            error={series.error}
            title="Not enough data yet"
            description="The equity curve fills in as the bot runs. Come back in a few cycles."
          />
        )}
      </div>
    </Card>
  );
}

function EquityCurve({ samples, hours }: { samples: readonly PnlPoint[]; hours: number }) {
  const { xs, lines, yRange } = useMemo(() => plotSamples(samples), [samples]);
  return (
    <LineChart
      label={`Equity over the last ${hours} hours`}
      xs={xs}
      lines={lines}
      yRange={yRange}
      yTicks={pickTicks(yRange, (usd) => `$${Math.round(usd)}`)}
      formatHeading={(index) => formatAgo(samples[index]?.at)}
      formatValue={(usd) => (isMissing(usd) ? missingMark : `$${usd.toFixed(2)}`)}
    />
  );
}

/**
 * Expects at least one sample, which the card's minimum ensures. The margin is added on both
 * sides: totals from 1000 to 1040 get an axis from 995 to 1045, and a flat line at 100 still spans
 * 95 to 105. Date.parse gives milliseconds, so the times are divided to get seconds.
 */
function plotSamples(samples: readonly PnlPoint[]) {
  const values = samples.map(({ totalUsd }) => totalUsd ?? null);
  const [min, max] = rangeOf(values);
  const yRange: AxisRange = [min - MARGIN_USD, max + MARGIN_USD];
  return { xs: samples.map(({ at }) => Date.parse(at) / 1000), lines: [{ name: "Equity", values }], yRange };
}

/** Whole hours since the first sample; the whole week while there is none. */
export function spannedHours(firstAt: string | undefined, nowMs: number): number {
  // With no first sample, parsing "" gives NaN, which the fallback below turns into the maximum.
  // The fallback comes before the rounding on purpose: half an hour is 0.5 and becomes 0, while
  // rounding first would give 0 and then wrongly the whole week.
  const hours = (nowMs - Date.parse(firstAt ?? "")) / HOUR_MS;
  return Math.min(MAX_HOURS, Math.floor(hours || MAX_HOURS));
}
