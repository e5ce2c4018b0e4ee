const LEAST_BASELINE_MS = 4;
const SLOW_FACTOR = 1.5;
/** Faster frames than this are never slow. */
const SLOW_FLOOR_MS = 12;
const STRIKES_TO_STEP_DOWN = 2;

/**
 * Judges samples of frame times, in ms, by the best sample it has seen. Says true once two in a row are slow, and
 * from then on for each further slow one.
 */
export function createSlownessJudge(): (frameTimes: readonly number[]) => boolean {
  let baselineMs = Number.POSITIVE_INFINITY;
  let strikes = 0;
  return (frameTimes) => {
    const medianMs = findMedian(frameTimes);
    baselineMs = Math.min(baselineMs, medianMs);
    const isSlow =
      medianMs > SLOW_FACTOR * Math.max(baselineMs, LEAST_BASELINE_MS) && medianMs > SLOW_FLOOR_MS;
    strikes = isSlow ? strikes + 1 : 0;
    return strikes >= STRIKES_TO_STEP_DOWN;
  };
}

/** The upper of the two middle values where there are two. */
function findMedian(values: readonly number[]): number {
  return values.toSorted((left, right) => left - right)[Math.floor(values.length / 2)] ?? 0;
}
