/*
 * Invents a leaderboard of traders for a day, a week or a month. Wallets, names and event titles
 * come from one random source seeded by the world and the UTC date, so asking again on the same
 * day repeats the draws. Profits follow a fixed curve by rank.
 */
import type { BiggestWinnersReply, WinnersPeriod } from "#model/engine/venueData";
import { RandomSource } from "../world/randomSource";
import { DAY_MS } from "../world/time";
import type { World } from "../world/world";
import { inventTraderName, inventWallet } from "./inventedTraders";

interface PeriodTraits {
  days: number;
  topPnlUsd: number;
}

const WINNERS = 25;

const periods: Record<WinnersPeriod, PeriodTraits> = {
  day: { days: 1, topPnlUsd: 60_000 },
  week: { days: 7, topPnlUsd: 240_000 },
  month: { days: 30, topPnlUsd: 900_000 },
};

/** The list changes once a day, as a leaderboard does. */
export function listBiggestWinners(
  world: World,
  period: WinnersPeriod,
  category?: string,
): BiggestWinnersReply {
  const traits = periods[period];
  if (!traits) return { ok: false, message: `There is no list for the period ${period}.`, winners: [] };
  const today = Math.floor(world.now() / DAY_MS);
  // The periods' days (1, 7 and 30) stay below 31, so no two pairs of date and period give the
  // same sum.
  const random = new RandomSource(world.seed ^ (today * 31 + traits.days));
  const listed = world.markets.listOpen(today * DAY_MS);
  const wanted = category?.toLowerCase();
  const ofCategory = listed.filter((market) => market.category === wanted || market.topic === wanted);
  // A category without open markets falls back to the whole list.
  const markets = ofCategory.length > 0 ? ofCategory : listed;
  // With 60,000 at the top, rank 2 gets 60,000 / 1.35 = 44,444 and rank 25 gets 60,000 / 9.4 =
  // 6,383.
  return {
    ok: true,
    winners: Array.from({ length: WINNERS }, (_, index) => ({
      rank: index + 1,
      wallet: inventWallet(random),
      name: inventTraderName(random),
      eventTitle: random.pick(markets).eventTitle,
      pnl: Math.round(traits.topPnlUsd / (index * 0.35 + 1)),
    })),
  };
}
