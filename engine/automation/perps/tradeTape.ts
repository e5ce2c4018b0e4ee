import { hash, hashText, RandomSource } from "../../world/randomSource";
import { HOUR_MS, MINUTE_MS } from "../../world/time";
import type { World } from "../../world/world";
import { readFundingApr } from "./perpsBoard";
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
  fundingAprPct: number;
}

/** One trade falls into each span. */
const PRINTS_PER_HOUR = 10;
const PRINT_SPAN_MS = HOUR_MS / PRINTS_PER_HOUR;
const PRINTS_PER_BATCH = 400;
const TAKERS_RIGHT = 0.6;
const MEAN_DEPTH_BPS = 5;

/** Ends with the last whole hour, so that settings which are tried one after the other meet the same trades. */
export async function drawPastTape(world: World, market: PerpsMarket, days: number): Promise<TapePrint[]> {
  const seed = hashText(world.seed, `${market.symbol} tape`);
  const end = Math.floor((world.now() - MINUTE_MS) / HOUR_MS) * PRINTS_PER_HOUR;
  const prints: TapePrint[] = [];
  for (let span = end - Math.round(days * 24 * PRINTS_PER_HOUR); span < end; span += 1) {
    if (prints.length % PRINTS_PER_BATCH === 0) await new Promise(setImmediate);
    const random = new RandomSource(hash(seed, span));
    const at = Math.round((span + random.fraction()) * PRINT_SPAN_MS);
    const moveAfterBps = moveBps(world, market, at, at + MINUTE_MS);
    prints.push({
      at,
      mid: midPrice(world, market, at),
      depthBps: -MEAN_DEPTH_BPS * Math.log(1 - random.fraction()),
      isSale: random.chance(TAKERS_RIGHT) === moveAfterBps < 0,
      usd: Math.round(20 * 10 ** random.between(0.3, 1.8)),
      moveAfterBps,
      gapBps: indexGapBps(world, market, at),
      fundingAprPct: readFundingApr(world, market, at),
    });
  }
  return prints;
}
