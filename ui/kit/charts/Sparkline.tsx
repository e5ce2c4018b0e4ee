import { LineChart, type LineChartProps } from "./LineChart";
import { type AxisRange, rangeOf } from "./plotData";

export type SparklineProps = Omit<LineChartProps, "xTicks" | "yTicks" | "yRange" | "markers" | "isBare">;

const zeroLine = [{ at: 0, label: "", isDashed: true }];

/** A small line without axes that always shows the zero line. */
export function Sparkline(props: SparklineProps) {
  const yRange: AxisRange = rangeOf([0, ...props.lines.flatMap(({ values }) => values)]);
  return <LineChart {...props} yRange={yRange} yTicks={zeroLine} isBare className="tavrek-spark" />;
}
