import { useMemo } from "react";
import { Sparkline } from "#ui/kit/charts/Sparkline";
import { formatPnlUsd } from "#ui/kit/formatters";

export interface VenuePnlSparklineProps {
  /** Seconds since the epoch and result, in time order. */
  points: readonly (readonly [atSec: number, pnlUsd: number])[];
}

const hourFormat = new Intl.DateTimeFormat(undefined, { month: "short", day: "numeric", hour: "2-digit" });

/** The way of the result over the chosen time. One point is no way. */
export function VenuePnlSparkline({ points }: VenuePnlSparklineProps) {
  const chart = useMemo(
    () => ({
      xs: points.map(([atSec]) => atSec),
      lines: [{ name: "Economic P&L", values: points.map(([, pnlUsd]) => pnlUsd) }],
    }),
    [points],
  );
  if (points.length < 2) return null;
  return (
    <Sparkline
      {...chart}
      label={`Economic P&L over the window, ending ${formatPnlUsd(points.at(-1)?.[1])}`}
      formatHeading={(index) => hourFormat.format((chart.xs[index] ?? 0) * 1000)}
      formatValue={formatPnlUsd}
    />
  );
}
