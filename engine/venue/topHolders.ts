/*
 * Invents the holders of a market's two outcomes. The random source is seeded by the market, while
 * the values and results follow its current price, so the figures move as the market does.
 */
import type { HoldersReply, TopHolder } from "#model/engine/venueData";
import { roundCents } from "../money/dollars";
import { RandomSource } from "../world/randomSource";
import type { World } from "../world/world";
import { inventTraderName, inventWallet } from "./inventedTraders";

/** The largest holders of each outcome; who they are never changes for a market. */
export function listTopHolders(world: World, conditionId: string, limit: number): HoldersReply {
  const market = world.markets.find(conditionId);
  if (!market) return { ok: false, message: "The practice exchange does not list this market.", holders: [] };
  const random = new RandomSource(market.seed ^ 0x401d);
  const holders = (["yes", "no"] as const).flatMap((side, outcomeIndex) => {
    const { midCents } = world.markets.quote(market, side);
    // A negative limit counts as zero and gives empty lists.
    const largest = Array.from({ length: Math.max(0, limit) }, (_, rank): TopHolder => {
      const contracts = Math.round((market.volume24hUsd / (rank + 4)) * random.between(0.3, 0.6));
      const avgPrice = Math.min(0.95, Math.max(0.05, (midCents / 100) * random.between(0.75, 1.25)));
      // With 100 contracts, a price of 40 cents and an average of 0.50, the value is 40 dollars
      // and the result 100 * (0.40 - 0.50) = -10.
      return {
        wallet: inventWallet(random),
        name: inventTraderName(random),
        outcomeIndex,
        currentValue: roundCents((contracts * midCents) / 100),
        avgPrice: Math.round(avgPrice * 1000) / 1000,
        totalPnl: roundCents(contracts * (midCents / 100 - avgPrice)),
      };
    });
    // The random factor can upset the order by rank: rank 0 may get volume / 4 * 0.3 = 0.075 of
    // the volume, rank 1 up to volume / 5 * 0.6 = 0.12.
    return largest.sort((a, b) => (b.currentValue ?? 0) - (a.currentValue ?? 0));
  });
  return { ok: true, holders };
}
