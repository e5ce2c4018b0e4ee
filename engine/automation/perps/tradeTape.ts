import { hashText, RandomSource } from "../../world/randomSource";
import { DAY_MS, MINUTE_MS } from "../../world/time";
import type { World } from "../../world/world";
import type { PerpsMarket } from "./perpsMarkets";
import { indexGapBps, midPrice, moveBps } from "./perpsPrices";

/** One trade of the exchange that went deep enough into the book to reach a maker's quotes. */
export interface TapePrint {
  at: number;
  mid: number;
  /** How far below (a sale) or above the mid it reached */
  depthBps: number;
  isSale: boolean;
  usd: number;
  /** Of the mid, within the next minute */
  moveAfterBps: number;
  gapBps: number;
}

const PRINTS_PER_DAY = 240;
const PRINTS_PER_BATCH = 400;
const TAKERS_RIGHT = 0.6;
const MEAN_DEPTH_BPS = 5;

export async function drawPastTape(world: World, market: PerpsMarket, days: number): Promise<TapePrint[]> {
  const random = new RandomSource(hashText(world.seed, `${market.symbol} tape`));
  const count = Math.round(days * PRINTS_PER_DAY);
  const prints: TapePrint[] = [];
  for (let index = 0; index < count; index += 1) {
    if (index % PRINTS_PER_BATCH === 0) await new Promise(setImmediate);
    const at = Math.round(
      world.now() - MINUTE_MS - days * DAY_MS * (1 - (index + random.fraction()) / count),
    );
    const moveAfterBps = moveBps(world, market, at, at + MINUTE_MS);
    prints.push({
      at,
      mid: midPrice(world, market, at),
      depthBps: -MEAN_DEPTH_BPS * Math.log(1 - random.fraction()),
      isSale: random.chance(TAKERS_RIGHT) === moveAfterBps < 0,
      usd: Math.round(20 * 10 ** random.between(0.3, 1.8)),
      moveAfterBps,
      gapBps: indexGapBps(world, market, at),
    });
  }
  return prints;
}
