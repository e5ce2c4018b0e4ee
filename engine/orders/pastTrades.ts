import type { ContractSide } from "#model/engine/terminalMarkets";
import type { OrderOrigin } from "#model/engine/terminalOrders";
import type { Market } from "../markets/market";
import type { RandomSource } from "../world/randomSource";
import { HOUR_MS } from "../world/time";
import type { World } from "../world/world";
import type { ManualAccount } from "./tradingAccount";

/** Contracts that the user bought by hand before the first start. */
export interface PastTrade {
  origin: OrderOrigin;
  market: Market;
  side: ContractSide;
  size: number;
  bought: Deal;
  /** Null when they were held until the market closed, or are still held. */
  sold: Deal | null;
}

export interface Deal {
  at: number;
  priceCents: number;
}

/** Long enough for a newcomer to see what is still open. */
const OPEN_FOR_MS = 12 * HOUR_MS;

const settledTrades: Record<ManualAccount, number> = { paper: 18, wallet: 9 };
/** The wallet's was bought outside the application, so that there is something to reconcile. */
const openTrades: Record<ManualAccount, [count: number, origin: OrderOrigin]> = {
  paper: [4, "manual"],
  wallet: [1, "external"],
};
const SOLD_SHARE = 0.35;
const SIZES = [10, 15, 20, 25, 30];
/** Cents: contracts outside this range are as good as settled. */
const MIN_PRICE_CENTS = 12;
const MAX_PRICE_CENTS = 88;
const TRIED_EVENTS = 4;

export function drawPastTrades(world: World, random: RandomSource, account: ManualAccount): PastTrade[] {
  const { from, to } = world.past;
  const count = settledTrades[account];
  const settled = Array.from({ length: count }, (_, index) => {
    const at = from + ((index + random.fraction()) / count) * (to - from - HOUR_MS);
    return drawTrade(world, random, at, [at + HOUR_MS / 2, to]);
  });
  const [openCount, origin] = openTrades[account];
  const open = Array.from({ length: openCount }, () => {
    const trade = drawOpenTrade(world, random, to - random.between(1, 8) * HOUR_MS);
    return trade && { ...trade, origin };
  });
  const trades = [...settled, ...open].filter((trade) => trade !== null);
  const held = trades.find(({ sold }) => sold === null);
  return held ? [...trades, hedge(world, held)] : trades;
}

/** Null when no market of that time suits. */
export function drawOpenTrade(world: World, random: RandomSource, at: number): PastTrade | null {
  const { to } = world.past;
  return drawTrade(world, random, at, [to + OPEN_FOR_MS, to + 20 * OPEN_FOR_MS]);
}

function drawTrade(
  { markets, past }: World,
  random: RandomSource,
  at: number,
  closing: [from: number, to: number],
): PastTrade | null {
  const side = random.chance(0.6) ? "yes" : "no";
  const events = Array.from({ length: TRIED_EVENTS }, () => markets.pickEvent(random, at, ...closing));
  const suitable = events.flat().filter((market) => {
    const { askCents } = markets.quote(market, side, at);
    return askCents >= MIN_PRICE_CENTS && askCents <= MAX_PRICE_CENTS;
  });
  if (suitable.length === 0) return null;
  const market = random.pick(suitable);
  const isSold = market.closesAt < past.to && random.chance(SOLD_SHARE);
  const soldAt = random.between(at, market.closesAt);
  return {
    origin: "manual",
    market,
    side,
    size: random.pick(SIZES),
    bought: { at, priceCents: markets.quote(market, side, at).askCents },
    sold: isSold ? { at: soldAt, priceCents: markets.quote(market, side, soldAt).bidCents } : null,
  };
}

/** The same market bet on from the other side, so that one of the two has to win. */
function hedge({ markets }: World, { bought, ...trade }: PastTrade): PastTrade {
  const side = trade.side === "yes" ? "no" : "yes";
  const at = bought.at + HOUR_MS / 4;
  return { ...trade, side, bought: { at, priceCents: markets.quote(trade.market, side, at).askCents } };
}
