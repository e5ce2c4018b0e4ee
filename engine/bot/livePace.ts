import { amountOf, sumUsd, takerFeeUsd } from "../money/dollars";
import { HOUR_MS, MINUTE_MS } from "../world/time";
import type { World } from "../world/world";
import type { OrderPlan } from "./draftPosition";
import { type PositionRecord, settlePosition } from "./positionRecord";
import type { Signal } from "./signals";

/** The main engine's day in Live so far. */
interface LiveDay {
  /** Since the last entry; endless while a session opens. */
  waitedMs: number;
  pnlUsd: number;
  open: PositionRecord[];
}

/** The pauses between the day's entries add up to this. */
const PAUSES_PER_DAY_MS = 2 * HOUR_MS;
const LONGEST_PAUSE_MS = 5 * MINUTE_MS;
/** What closes later has no say. */
const FORESEEN_MS = 5 * MINUTE_MS;

/**
 * Why the main engine skips a signal in Live that the settings allow, or null. Taking every one would use up the day's
 * positions or reach the daily loss limit within minutes, and leave the live views empty.
 */
export function findPaceReason(world: World, day: LiveDay, signal: Signal, order: OrderPlan): string | null {
  const { unlimitedDailyNewPositions, maxDailyNewPositions } = world.config;
  const pauseMs = Math.min(LONGEST_PAUSE_MS, PAUSES_PER_DAY_MS / maxDailyNewPositions);
  if (!unlimitedDailyNewPositions && day.waitedMs < pauseMs) return "saving today's positions for later";
  return leadsTooFar(world, day, signal, order) ? "passed over by the practice engine" : null;
}

/** Whether this order will take the day's result to its loss limit, or as far up: only a simulation can know. */
function leadsTooFar(
  { config, markets, now }: World,
  { pnlUsd, open }: LiveDay,
  { market, side }: Signal,
  { contracts, limitCents }: OrderPlan,
): boolean {
  const isWin = markets.outcome(market, market.closesAt) === side;
  const costUsd = amountOf(contracts, limitCents) + takerFeeUsd(contracts, limitCents);
  const own = { closesAt: market.closesAt, pnlUsd: (isWin ? contracts : 0) - costUsd };
  const others = open.flatMap((position) => {
    const held = markets.find(position.conditionId);
    return held ? [{ closesAt: held.closesAt, pnlUsd: settlePosition(position, held, markets).pnlUsd }] : [];
  });
  const results = [...others, own].filter(({ closesAt }) => closesAt - now() < FORESEEN_MS);
  const mostUsd = Math.max(config.hardMaxPositionUsd, -config.stopLossOnDay);
  return results.some(({ closesAt }) => {
    const settled = results.filter((result) => result.closesAt <= closesAt);
    const totalUsd = pnlUsd + sumUsd(settled, (result) => result.pnlUsd);
    return isWin ? totalUsd >= mostUsd : totalUsd <= -mostUsd;
  });
}
