import type { AppConfig } from "#model/config/appConfig";
import { clamp } from "#model/values/clamp";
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
  /** All results so far, oldest first, also those that open positions will have. */
  resultsUsd: readonly number[];
  /** Today's result when its market closes, losses that come later included. */
  todayPnlUsd: number;
  balanceUsd: number;
}

/** A session begins with some quick entries, so that its live view has something to show. */
const OPENING = { entries: 5, gapMs: 16_000 };
/** The pauses between the day's entries add up to this; waiting for a suitable signal takes about as long again. */
const PAUSES_PER_DAY_MS = 100 * MINUTE_MS;
/** How long it waits for a trade of a suitable size, mostly one that could be a payday, before it takes any. */
const PATIENCE_MS = 1.5 * MINUTE_MS;
const SOON_MS = 5 * MINUTE_MS;
/** What the live views celebrate, with a margin for the fee and for a price that moves. */
const PAYDAY = { leastUsd: 25, balanceShare: 0.02, margin: 1.15 };

/** In stakes. More is forgotten: neither a long row of losses nor one of wins follows from what was before. */
const LARGEST_LEAD = 5;
/** Above so many of the day's loss limits, a position may be lost all the same from this lead on: it would grow for ever. */
const OVERSIZED = { limits: 1.2, lead: 3 };

const SAVING = "saving today's positions for later";
const PASSED_OVER = "passed over by the practice engine";

/**
 * Chooses what the main engine enters in Live. Taking every signal would use up the day's positions or reach the daily
 * loss limit within minutes, and leave the live views empty. So it looks ahead, but not for profit: when it is ahead it
 * takes only losses, else only wins, and the result stays near zero.
 */
export function createLivePace() {
  let entries = 0;
  let lastEntryAt: number | null = null;

  function findReason(config: AppConfig, candidate: LiveCandidate): string | null {
    const lead = findLead(candidate);
    if (!hasSuitableOutcome(config, candidate, lead)) return PASSED_OVER;
    if (config.unlimitedDailyNewPositions) return null;

    const { now, isOpening } = candidate;
    const gapMs = isOpening
      ? OPENING.gapMs
      : Math.min(SOON_MS, PAUSES_PER_DAY_MS / config.maxDailyNewPositions);
    // The first entry is due at once, and waits for a payday all the same.
    lastEntryAt ??= now - gapMs;
    const waitedMs = now - lastEntryAt;
    if (waitedMs < gapMs) return SAVING;
    // A win that only keeps the day's limit adds to the lead, so it had better be small.
    const hasSuitableSize = canPay(candidate) !== (candidate.willWin && lead > 0);
    return hasSuitableSize || waitedMs >= gapMs + PATIENCE_MS ? null : PASSED_OVER;
  }

  return {
    isOpening: () => entries < OPENING.entries,
    /** Why the engine skips the signal; null when it enters, which counts as an entry. */
    decide(config: AppConfig, candidate: LiveCandidate): string | null {
      const reason = findReason(config, candidate);
      if (reason !== null) return reason;
      entries += 1;
      lastEntryAt = candidate.now;
      return null;
    },
  };
}

/** A loss suits while it is ahead, a win while it isn't, and whatever keeps the day's loss limit. */
function hasSuitableOutcome(
  config: AppConfig,
  { stakeUsd, willWin, todayPnlUsd }: LiveCandidate,
  lead: number,
): boolean {
  const limitUsd = -config.stopLossOnDay;
  const reachesLimit = limitUsd > 0 && todayPnlUsd - stakeUsd <= -limitUsd;
  const isOversized = stakeUsd > OVERSIZED.limits * limitUsd;
  if (reachesLimit && !(isOversized && lead > OVERSIZED.lead)) return willWin;
  // For a quick rhythm it takes what comes while it is near zero.
  if (config.unlimitedDailyNewPositions && Math.abs(lead) < LARGEST_LEAD / 2) return true;
  const isAhead = lead > 0;
  return willWin !== isAhead;
}

/** How many stakes of this size it is ahead, or behind. */
function findLead({ resultsUsd, stakeUsd }: LiveCandidate): number {
  return resultsUsd.reduce(
    (lead, resultUsd) => clamp(lead + resultUsd / stakeUsd, -LARGEST_LEAD, LARGEST_LEAD),
    0,
  );
}

/** A win would be a payday, and soon. */
function canPay({ profitUsd, balanceUsd, closesInMs }: LiveCandidate): boolean {
  const paydayUsd = Math.max(PAYDAY.leastUsd, PAYDAY.balanceShare * balanceUsd) * PAYDAY.margin;
  return profitUsd >= paydayUsd && closesInMs <= SOON_MS;
}
