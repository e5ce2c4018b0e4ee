import { DAY_MS } from "../../world/time";
import type { World } from "../../world/world";

/** Where a backtest begins. It is a midnight (UTC) if the past reaches back so far, so that the runs of a day compare. */
export function findStart({ past, now }: World, sinceDays: number): number {
  return Math.max(past.from, Math.ceil(now() / DAY_MS - sinceDays) * DAY_MS);
}

/** What has to be known about the data of a backtest. */
export function describeData({ past, now }: World, sinceDays: number): string[] {
  const caveats = ["Simulated: these are the practice engine's markets, not the exchange's."];
  const days = Math.round((now() - past.from) / DAY_MS);
  if (days < sinceDays) {
    caveats.push(
      days === 0
        ? "Less than a day is recorded."
        : `Only ${days} ${days === 1 ? "day is" : "days are"} recorded.`,
    );
  }
  return caveats;
}
