import type { RandomSource } from "../world/randomSource";
import { DAY_MS, HOUR_MS, MINUTE_MS } from "../world/time";
import type { World } from "../world/world";
import type { RunRecord } from "./botRuns";

/** A stretch of time in which the application was open. */
export interface Session {
  from: number;
  to: number;
}

/** One a day; the last one ends a little before the first start. */
export function drawSessions(random: RandomSource, from: number, to: number): Session[] {
  const sessions: Session[] = [];
  for (let end = to - 5 * MINUTE_MS; end - 14 * HOUR_MS > from; end -= DAY_MS) {
    const lengthMs = random.between(5, 13) * HOUR_MS;
    const isLast = sessions.length === 0;
    sessions.unshift({ from: end - lengthMs, to: isLast ? end : end - random.between(0, 0.5) * HOUR_MS });
  }
  return sessions;
}

/** So many moments, spread over the session in time order. */
export function drawMoments(random: RandomSource, { from, to }: Session, count: number): number[] {
  const stepMs = (to - from) / count;
  return Array.from({ length: count }, (_, index) => from + (index + random.fraction()) * stepMs);
}

export function describeSessions(world: World, sessions: Session[]): RunRecord[] {
  const totals = world.ledger.account("wallet").totalsAt(sessions.flatMap(({ from, to }) => [from, to]));
  return sessions.map((session, index) => ({
    id: index + 1,
    startedAt: session.from,
    lastSeenAt: session.to,
    startTotalUsd: totals[index * 2] ?? 0,
    endTotalUsd: totals[index * 2 + 1] ?? 0,
  }));
}
