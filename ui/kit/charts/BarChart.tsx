import { useMemo } from "react";
import { Plot } from "./Plot";
import { pickTicks } from "./pickTicks";
import { type AxisRange, type AxisTick, type BarTone, type PlotData, rangeOf } from "./plotData";

export interface ChartBar {
  label: string;
  value: number;
  /** Defaults to green from zero up and red below. */
  tone?: BarTone;
}

export interface BarChartProps {
  /** The accessible name. */
  label: string;
  /** Memoize it: a new array is redrawn. */
  bars: readonly ChartBar[];
  /** What the bars measure. */
  name: string;
  formatValue: (value: number, index: number) => string;
  /** Without it, there are no axes. */
  formatTick?: (value: number) => string;
  /** Fewer for long labels. */
  maxLabels?: number;
  heightPx?: number;
}

const MAX_LABELS = 8;
/** Free height above the highest and below the lowest bar. */
const HEADROOM = 0.06;

/** A bar for each thing, up or down from zero. */
export function BarChart({
  label,
  bars,
  name,
  formatValue,
  formatTick,
  maxLabels = MAX_LABELS,
  heightPx,
}: BarChartProps) {
  const data = useMemo<PlotData>(
    () => ({
      xs: bars.map((_, index) => index),
      xRange: [-0.5, bars.length - 0.5],
      yRange: rangeAroundZero(bars),
      series: [
        {
          name,
          shape: "bars",
          values: bars.map(({ value }) => value),
          tones: bars.map(({ value, tone }) => tone ?? (value < 0 ? "loss" : "win")),
        },
      ],
    }),
    [bars, name],
  );
  return (
    <Plot
      label={label}
      data={data}
      xTicks={formatTick && pickLabels(bars, maxLabels)}
      yTicks={formatTick && pickTicks(data.yRange, formatTick).map(markZero)}
      formatHeading={(index) => bars[index]?.label ?? ""}
      formatValue={(value, index) => formatValue(value ?? 0, index)}
      heightPx={heightPx}
    />
  );
}

function rangeAroundZero(bars: readonly ChartBar[]): AxisRange {
  const [min, max] = rangeOf([0, ...bars.map(({ value }) => value)]);
  const headroom = (max - min || 1) * HEADROOM;
  return [min < 0 ? min - headroom : 0, max + headroom];
}

/** Every nth label, counted back from the newest. */
function pickLabels(bars: readonly ChartBar[], maxLabels: number): AxisTick[] {
  const every = Math.ceil(bars.length / maxLabels);
  return bars
    .map(({ label }, at) => ({ at, label }))
    .filter(({ at }) => (bars.length - 1 - at) % every === 0);
}

function markZero(tick: AxisTick): AxisTick {
  return { ...tick, isDashed: tick.at === 0 };
}
