import type { AppConfig } from "#model/config/appConfig";
import { MINUTE_MS } from "../world/time";

/** A signal that the settings allow, seen with the foresight that only a simulation has. */
export interface LiveCandidate {
  sinceLastEntryMs: number;
  closesInMs: number;
  stakeUsd: number;
  /** What a win would bring. */
  profitUsd: number;
  willWin: boolean;
  /** Today's result if every open position were lost. */
  worstTodayPnlUsd: number;
  balanceUsd: number;
  /** Drawn from 0 to 1. */
  draw: number;
}

/** The pauses between the day's entries add up to this; waiting for a suitable signal takes about as long again. */
const PAUSES_PER_DAY_MS = 90 * MINUTE_MS;
/** How long it waits for a payday before it takes a smaller trade. */
const PATIENCE_MS = 3 * MINUTE_MS;
const SOON_MS = 5 * MINUTE_MS;
/** What the live views celebrate, with a margin for the fee and for a price that moves. */
const PAYDAY = { leastUsd: 25, balanceShare: 0.02, margin: 1.15 };
const SKIPPED_LOSER_SHARE = 0.65;

const SAVING = "saving today's positions for later";
const PASSED_OVER = "passed over by the practice engine";

/**
 * Why the main engine skips a signal in Live, or null. Taking every signal would use up the day's positions or reach
 * the daily loss limit within minutes, and leave the live views empty. The choice is rigged, so results in Live say
 * nothing about a strategy.
 */
export function findPaceReason(config: AppConfig, candidate: LiveCandidate): string | null {
  const { sinceLastEntryMs, closesInMs, stakeUsd, profitUsd, willWin, worstTodayPnlUsd } = candidate;
  const reachesStop = config.stopLossOnDay < 0 && worstTodayPnlUsd - stakeUsd <= config.stopLossOnDay;
  if (config.unlimitedDailyNewPositions) return !willWin && reachesStop ? PASSED_OVER : null;

  const gapMs = Math.min(SOON_MS, PAUSES_PER_DAY_MS / config.maxDailyNewPositions);
  if (sinceLastEntryMs < gapMs) return SAVING;
  if (!willWin && (reachesStop || candidate.draw < SKIPPED_LOSER_SHARE)) return PASSED_OVER;
  const paydayUsd = Math.max(PAYDAY.leastUsd, PAYDAY.balanceShare * candidate.balanceUsd) * PAYDAY.margin;
  const isPayday = profitUsd >= paydayUsd && closesInMs <= SOON_MS;
  return isPayday || sinceLastEntryMs >= gapMs + PATIENCE_MS ? null : PASSED_OVER;
}
