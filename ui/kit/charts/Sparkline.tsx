import { LineChart, type LineChartProps } from "./LineChart";
import { type AxisRange, rangeOf } from "./plotParts";

export type SparklineProps = Omit<LineChartProps, "xTicks" | "yTicks" | "yRange" | "markers" | "isBare">;

const zeroLine = [{ at: 0, label: "", isDashed: true }];

/** A line for a row: no axes, but always the level of zero. */
export function Sparkline(props: SparklineProps) {
  const yRange: AxisRange = rangeOf([0, ...props.lines.flatMap(({ values }) => values)]);
  return <LineChart {...props} yRange={yRange} yTicks={zeroLine} isBare className="tavrek-spark" />;
}
