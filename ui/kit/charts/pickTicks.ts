/*
 * Rounds a fifth of the range to a handy step and labels the multiples of it that lie inside.
 */
import type { AxisRange, AxisTick } from "./plotData";

const WANTED_TICKS = 5;

/** Ticks at round values inside a range. */
export function pickTicks([min, max]: AxisRange, format: (value: number) => string): AxisTick[] {
  const step = roundStep((max - min) / WANTED_TICKS);
  // An empty range gives 0 and a reversed one NaN; both end here.
  if (!(step > 0)) return [];
  // For 0.3 to 9.7 the step 1.88 becomes 2, and multiples 1 to 4 give 2, 4, 6 and 8.
  const first = Math.ceil(min / step);
  const last = Math.floor(max / step);
  return Array.from({ length: last - first + 1 }, (_, index) => {
    // Rounds away floating-point noise such as 0.30000000000000004.
    const at = Number(((first + index) * step).toPrecision(12));
    return { at, label: format(at) };
  });
}

/** To the nearest of 1, 2, 3, 5, 10, 20, … */
function roundStep(step: number): number {
  const unit = 10 ** Math.floor(Math.log10(step));
  const distanceTo = (factor: number) => Math.abs(Math.log((factor * unit) / step));
  return [1, 2, 3, 5, 10].reduce((best, next) => (distanceTo(next) < distanceTo(best) ? next : best)) * unit;
}
