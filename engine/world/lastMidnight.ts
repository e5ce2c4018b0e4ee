const DAY_MS = 86_400_000;

/** The day of caps and budgets begins at midnight UTC. */
export function lastMidnight(at: number): number {
  return at - (at % DAY_MS);
}
