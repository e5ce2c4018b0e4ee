import { DAY_MS, lastMidnight } from "../../world/time";
import type { World } from "../../world/world";

/** Where a backtest begins. It is a midnight (UTC) if the past reaches back so far, so that the runs of a day compare. */
export function findStart({ past, now }: World, sinceDays: number): number {
  return Math.max(past.from, lastMidnight(now()) - sinceDays * DAY_MS);
}
