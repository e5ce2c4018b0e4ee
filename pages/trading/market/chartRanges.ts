/*
 * Offers the chart's time ranges in display order and finds a range's label.
 */
import type { ChartRange } from "#model/engine/terminalMarkets";

export const chartRanges: { id: ChartRange; label: string }[] = [
  { id: "1h", label: "1H" },
  { id: "6h", label: "6H" },
  { id: "1d", label: "1D" },
  { id: "1w", label: "1W" },
  { id: "max", label: "MAX" },
];

export function nameRange(range: ChartRange): string {
  // An unlisted range falls back to its own id.
  return chartRanges.find(({ id }) => id === range)?.label ?? range;
}
