export const MINUTE_MS = 60_000;
export const HOUR_MS = 60 * MINUTE_MS;
export const DAY_MS = 24 * HOUR_MS;

/** The day of caps and budgets begins at midnight UTC. */
export function lastMidnight(at: number): number {
  return at - (at % DAY_MS);
}
