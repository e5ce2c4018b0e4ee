/** Smallest and largest value of an axis. */
export type AxisRange = readonly [min: number, max: number];

export interface AxisTick {
  at: number;
  label: string;
  /** For a reference line, such as the midpoint or zero. */
  isDashed?: boolean;
}

/** A labelled, dashed horizontal line. */
export interface ChartMarker {
  at: number;
  label: string;
  tone?: "win" | "loss";
}

export type BarTone = "win" | "loss" | "sky" | "purple" | "pink" | "warn";

interface SeriesValues {
  name: string;
  /** One for each position; null breaks the line. */
  values: readonly (number | null)[];
}

export type PlotSeries =
  | (SeriesValues & { shape: "area" | "line" | "dashes" })
  | (SeriesValues & { shape: "bars"; tones: readonly BarTone[] });

/** What is drawn on the canvas. */
export interface PlotData {
  /** Ascending. */
  xs: readonly number[];
  xRange: AxisRange;
  yRange: AxisRange;
  series: readonly PlotSeries[];
}

/** From the smallest to the largest value; widened around a single value, so that it is never empty. */
export function rangeOf(values: readonly (number | null)[]): AxisRange {
  let min = Number.POSITIVE_INFINITY;
  let max = Number.NEGATIVE_INFINITY;
  for (const value of values) {
    if (value === null) continue;
    if (value < min) min = value;
    if (value > max) max = value;
  }
  if (min > max) return [0, 1];
  return min === max ? [min - 0.5, max + 0.5] : [min, max];
}

/** A value's position on its axis, as a CSS percentage. */
export function placeOn([min, max]: AxisRange, value: number): string {
  return `${((value - min) / (max - min)) * 100}%`;
}
