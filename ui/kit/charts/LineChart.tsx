import { useMemo } from "react";
import { Plot, type PlotProps } from "./Plot";
import { type AxisRange, type PlotPicture, rangeOf } from "./plotParts";

export interface ChartLine {
  name: string;
  /** One for each position; null breaks the line. */
  values: readonly (number | null)[];
}

export interface LineChartProps extends Omit<PlotProps, "picture" | "formatValue"> {
  /** Rising; seconds since the epoch where they are times. */
  xs: readonly number[];
  /**
   * The first is the chart's own; others are compared with it. Keep `xs` and `lines` the same while their
   * content is: new ones are drawn.
   */
  lines: readonly ChartLine[];
  /** Without it, the lines fill the height. */
  yRange?: AxisRange;
  formatValue: (value: number | null) => string;
  /** Without the light between the line and the ground. */
  isBare?: boolean;
}

/** Smooth lines over time. Each ends where a value is missing, and goes on after it. */
export function LineChart({ xs, lines, yRange, isBare, formatValue, ...frame }: LineChartProps) {
  const [yMin, yMax] = yRange ?? rangeOf(lines.flatMap(({ values }) => values));
  const picture = useMemo<PlotPicture>(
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
  return <Plot {...frame} picture={picture} formatValue={(value) => formatValue(value)} />;
}
