import { demoteGlassToFrost, getGlassState } from "./glassState";
import { sampleFrameTimes } from "./sampleFrameTimes";

const FIRST_CHECK_MS = 4000;
const CHECK_PERIOD_MS = 20_000;
const NUDGED_CHECK_MS = 1200;
const FEWEST_INTERVALS = 20;

const isTooSlow = createSlownessDetector();
let isStarted = false;
let isChecking = false;
let timer: ReturnType<typeof setTimeout> | undefined;

const LEAST_BASELINE_MS = 4;
const SLOW_FACTOR = 1.5;
/** Faster frames than this are never slow. */
const SLOW_FLOOR_MS = 12;
const STRIKES_TO_STEP_DOWN = 2;

/** Periodically checks whether live glass slows this machine down. Returns a function that stops it. */
export function startGlassMonitor(): () => void {
  if (!isStarted && typeof requestAnimationFrame !== "undefined") {
    isStarted = true;
    schedule(FIRST_CHECK_MS);
  }
  return () => {
    isStarted = false;
    clearTimeout(timer);
    timer = undefined;
  };
}

/** Brings the next check forward, for a newly shown page. */
export function nudgeGlassMonitor(): void {
  if (isStarted) schedule(NUDGED_CHECK_MS);
}

function schedule(delayMs: number): void {
  clearTimeout(timer);
  timer = setTimeout(async () => {
    const own = timer;
    await check();
    // The monitor may have been nudged or stopped during the check.
    if (timer === own) schedule(CHECK_PERIOD_MS);
  }, delayMs);
}

async function check(): Promise<void> {
  const { quality, live } = getGlassState();
  if (isChecking || isHidden() || quality !== "auto" || !live) return;
  isChecking = true;
  const intervals = await sampleFrameTimes();
  isChecking = false;
  if (intervals.length >= FEWEST_INTERVALS && !isHidden() && isTooSlow(intervals)) demoteGlassToFrost();
}

function isHidden(): boolean {
  return document.hidden || document.documentElement.hasAttribute("data-window-hidden");
}

/**
 * Compares samples of frame times (ms) with the best one so far. Returns true from the second slow sample in a row.
 */
export function createSlownessDetector(): (frameTimes: readonly number[]) => boolean {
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

/** For an even count, the upper of the two middle values. */
function findMedian(values: readonly number[]): number {
  return values.toSorted((left, right) => left - right)[Math.floor(values.length / 2)] ?? 0;
}
