import type { AppConfig } from "#model/config/appConfig";
import { HOUR_MS, MINUTE_MS } from "../world/time";

/** A signal that the settings allow, seen with the foresight that only a simulation has. */
export interface LiveCandidate {
  /** Since the last entry; endless while a session opens. */
  waitedMs: number;
  stakeUsd: number;
  willWin: boolean;
  /** What everything so far comes to, once it has settled. */
  pnlUsd: number;
  /** Today's result at its worst until then. */
  todayPnlUsd: number;
}

/** The pauses between the day's entries add up to this. */
const PAUSES_PER_DAY_MS = 2 * HOUR_MS;
const LONGEST_PAUSE_MS = 5 * MINUTE_MS;

/**
 * Why the main engine skips a signal in Live, or null. Taking every one would use up the day's positions or reach the
 * daily loss limit within minutes, and leave the live views empty. So it looks ahead, but not for profit: it takes a win
 * while it isn't ahead, or when a loss would end the day, else a loss.
 */
export function findPaceReason(config: AppConfig, candidate: LiveCandidate): string | null {
  const { unlimitedDailyNewPositions, maxDailyNewPositions, stopLossOnDay } = config;
  const { waitedMs, stakeUsd, willWin, pnlUsd, todayPnlUsd } = candidate;
  const pauseMs = Math.min(LONGEST_PAUSE_MS, PAUSES_PER_DAY_MS / maxDailyNewPositions);
  if (!unlimitedDailyNewPositions && waitedMs < pauseMs) return "saving today's positions for later";
  const wouldEndDay = stopLossOnDay < 0 && todayPnlUsd - stakeUsd <= stopLossOnDay;
  return willWin === (pnlUsd <= 0 || wouldEndDay) ? null : "passed over by the practice engine";
}
