import { DAY_MS } from "../../world/time";
import type { World } from "../../world/world";

/** Where a backtest begins: at a midnight (UTC), so that the runs of a day compare, unless less than that is recorded. */
export function findStart({ past, now }: World, sinceDays: number): number {
  const from = Math.max(past.from, now() - sinceDays * DAY_MS);
  const midnight = Math.ceil(from / DAY_MS) * DAY_MS;
  return midnight < now() ? midnight : from;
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
