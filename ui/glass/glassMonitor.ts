import { demoteGlassToFrost, getGlassState } from "./glassState";
import { createSlownessJudge } from "./monitor/createSlownessJudge";
import { sampleFrameTimes } from "./monitor/sampleFrameTimes";

const FIRST_CHECK_MS = 4000;
const CHECK_PERIOD_MS = 20_000;
const NUDGED_CHECK_MS = 1200;
const FEWEST_INTERVALS = 20;

const isTooSlow = createSlownessJudge();
let isStarted = false;
let isChecking = false;
let timer: ReturnType<typeof setTimeout> | undefined;

/** Measures from time to time whether live glass slows this machine down, until the returned function is called. */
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

/** Measures soon: another page is shown, which may be heavier. */
export function nudgeGlassMonitor(): void {
  if (isStarted) schedule(NUDGED_CHECK_MS);
}

function schedule(delayMs: number): void {
  clearTimeout(timer);
  timer = setTimeout(async () => {
    const own = timer;
    await check();
    // A nudge during the check has set a timer of its own, an end has taken it away.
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
