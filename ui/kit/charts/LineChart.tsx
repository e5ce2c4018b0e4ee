import { useMemo } from "react";
import { Plot, type PlotProps } from "./Plot";
import { type AxisRange, type PlotData, rangeOf } from "./plotData";

interface ChartLine {
  name: string;
  /** One for each position; null breaks the line. */
  values: readonly (number | null)[];
}

export interface LineChartProps extends Omit<PlotProps, "data" | "formatValue"> {
  /** Ascending; times are seconds since the epoch. */
  xs: readonly number[];
  /** The first is the main line; the others are dashed. Memoize `xs` and `lines`: new arrays are redrawn. */
  lines: readonly ChartLine[];
  /** Without it, the lines fill the height. */
  yRange?: AxisRange;
  formatValue: (value: number | null) => string;
  /** No fill under the line. */
  isBare?: boolean;
}

/** Smooth lines over time. Each ends where a value is missing, and goes on after it. */
export function LineChart({ xs, lines, yRange, isBare, formatValue, ...frame }: LineChartProps) {
  const [yMin, yMax] = yRange ?? rangeOf(lines.flatMap(({ values }) => values));
  const data = useMemo<PlotData>(
    () => ({
      xs,
      xRange: rangeOf(xs),
      yRange: [yMin, yMax],
      series: lines.map((line, index) => ({
        ...line,
        shape: index > 0 ? "dashes" : isBare ? "line" : "area",
      })),
    }),
    [xs, lines, yMin, yMax, isBare],
  );
  return <Plot {...frame} data={data} formatValue={(value) => formatValue(value)} />;
}
