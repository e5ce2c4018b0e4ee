/*
 * Fills the practice account with a week of perps trades that ends where the world's past ends,
 * then links it and adds rewards. All draws come from one seeded source in a fixed order, so one
 * more or one less changes everything after it.
 */
import { RandomSource } from "../../world/randomSource";
import { DAY_MS, MINUTE_MS } from "../../world/time";
import type { World } from "../../world/world";
import { createPerpsAccount } from "./perpsAccount";
import { findPerpsMarket } from "./perpsMarkets";
import { midPrice, moveBps } from "./perpsPrices";

const DAYS = 7;
const FILLS_PER_DAY = 28;
const QUOTE_BPS = 3;
const MAX_USD = 250;
const quotedSymbols = ["BTC-USD", "ETH-USD", "HYPE-USD", "ZEC-USD"];

/** A linked account with a week of fills, a few open positions and its first rewards. */
export function writePerpsPast(world: World): void {
  const { to } = world.past;
  const account = world.part(createPerpsAccount);
  const random = new RandomSource(world.seed ^ 0x9e4b);
  const count = DAYS * FILLS_PER_DAY;
  for (let index = 0; index < count; index += 1) {
    // Each index owns one of 196 equal slots of about 51 minutes, which keeps the trades in the
    // order of time.
    const at = Math.round(to - DAYS * DAY_MS * (1 - (index + random.fraction()) / count));
    const market = findPerpsMarket(random.pick(quotedSymbols));
    if (!market) continue;
    const mid = midPrice(world, market, at);
    const heldUsd = account.position(market.symbol).qty * mid;
    const isRising = moveBps(world, market, at, at + MINUTE_MS) > 0;
    // Above $250 the trade reduces the position; otherwise 58% go against the next minute's move.
    const isBuy = Math.abs(heldUsd) > MAX_USD ? heldUsd < 0 : random.chance(0.58) !== isRising;
    const price = mid * (1 + ((isBuy ? -1 : 1) * QUOTE_BPS) / 10_000);
    const notionalUsd = Math.round(random.between(30, 100) * 100) / 100;
    account.trade(market, { isBuy, isTaker: random.chance(0.03), price, notionalUsd }, at);
  }
  account.link();
  account.addRewards([{ amount: 4.12 }, { reward: "2.87" }]);
}
