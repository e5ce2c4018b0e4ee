import type { AppConfig } from "#model/config/appConfig";
import { MINUTE_MS } from "../world/time";

/** A signal that the settings allow, seen with the foresight that only a simulation has. */
export interface LiveCandidate {
  now: number;
  /** It is among the first of the session. */
  isOpening: boolean;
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

/** A session begins with some quick entries. The last of them, at the latest, is a payday. */
const OPENING = { entries: 5, gapMs: 16_000 };
/** The pauses between the day's entries add up to this; waiting for a suitable signal takes about as long again. */
const PAUSES_PER_DAY_MS = 100 * MINUTE_MS;
/** How long it waits for a payday before it takes a smaller trade. */
const PATIENCE_MS = 3 * MINUTE_MS;
const SOON_MS = 5 * MINUTE_MS;
/** What the live views celebrate, with a margin for the fee and for a price that moves. */
const PAYDAY = { leastUsd: 25, balanceShare: 0.02, margin: 1.15 };
const SKIPPED_LOSER_SHARE = 0.65;

const SAVING = "saving today's positions for later";
const PASSED_OVER = "passed over by the practice engine";

/**
 * Chooses what the main engine enters in Live. Taking every signal would use up the day's positions or reach the daily
 * loss limit within minutes, and leave the live views empty. The choice is rigged, so results in Live say nothing about
 * a strategy.
 */
export function createLivePace() {
  let entries = 0;
  let lastEntryAt = Number.NEGATIVE_INFINITY;
  let hasPayday = false;

  function findReason(config: AppConfig, candidate: LiveCandidate): string | null {
    const { now, isOpening, stakeUsd, willWin, worstTodayPnlUsd, draw } = candidate;
    const reachesStop = config.stopLossOnDay < 0 && worstTodayPnlUsd - stakeUsd <= config.stopLossOnDay;
    if (!willWin && reachesStop) return PASSED_OVER;
    if (config.unlimitedDailyNewPositions) return null;

    const waitedMs = now - lastEntryAt;
    if (isOpening) {
      if (waitedMs < OPENING.gapMs) return SAVING;
      const mustPay = !hasPayday && entries === OPENING.entries - 1;
      return mustPay && !isPayday(candidate) ? PASSED_OVER : null;
    }
    const gapMs = Math.min(SOON_MS, PAUSES_PER_DAY_MS / config.maxDailyNewPositions);
    if (waitedMs < gapMs) return SAVING;
    if (!willWin && draw < SKIPPED_LOSER_SHARE) return PASSED_OVER;
    return canPay(candidate) || waitedMs >= gapMs + PATIENCE_MS ? null : PASSED_OVER;
  }

  return {
    isOpening: () => entries < OPENING.entries,
    /** Why the engine skips the signal; null when it enters, which counts as an entry. */
    decide(config: AppConfig, candidate: LiveCandidate): string | null {
      const reason = findReason(config, candidate);
      if (reason !== null) return reason;
      entries += 1;
      lastEntryAt = candidate.now;
      hasPayday ||= isPayday(candidate);
      return null;
    },
  };
}

function isPayday(candidate: LiveCandidate): boolean {
  return candidate.willWin && canPay(candidate);
}

function canPay({ profitUsd, balanceUsd, closesInMs }: LiveCandidate): boolean {
  const paydayUsd = Math.max(PAYDAY.leastUsd, PAYDAY.balanceShare * balanceUsd) * PAYDAY.margin;
  return profitUsd >= paydayUsd && closesInMs <= SOON_MS;
}
