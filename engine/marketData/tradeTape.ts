/*
 * Invents a market's latest trades on request and stores none. Time is cut into equal spans, and
 * each span's trade is drawn from the market's seed and the span's number, so repeated calls agree
 * on it while volume and prices hold. Whale signals are then merged in, and the whole is sorted
 * and cut to the limit.
 */
import type { TapeTrade, TradeTape } from "#model/engine/terminalMarkets";
import { createSignalFeed } from "../bot/signalFeed";
import type { Market } from "../markets/market";
import { amountOf } from "../money/dollars";
import { inventWallet } from "../venue/inventedTraders";
import { hash, RandomSource } from "../world/randomSource";
import { DAY_MS } from "../world/time";
import type { World } from "../world/world";
import { OFFLINE_NOTE } from "./describeMarket";

const TYPICAL_TRADE_USD = 130;
const MAX_TRADES = 200;

/** The last trades, newest first: as many and as large as the market's volume makes likely. */
export function describeTape(world: World, market: Market, limit: number): TradeTape {
  const { conditionId } = market;
  const isOffline = world.config.terminalOfflineMode;
  // A negative limit becomes 0; passed on to `slice`, it would cut from the end instead.
  const trades = isOffline ? [] : listTrades(world, market, Math.min(MAX_TRADES, Math.max(0, limit)));
  return { conditionId, trades, fetchedAt: world.nowIso(), note: isOffline ? OFFLINE_NOTE : null };
}

function listTrades(world: World, market: Market, limit: number): TapeTrade[] {
  const end = Math.min(world.now(), market.closesAt);
  // A volume of $13,000 makes 100 typical trades a day, one per 864 seconds. Zero volume makes the
  // span infinite, and the loop below then ends at once.
  const spanMs = Math.max(1000, (DAY_MS * TYPICAL_TRADE_USD) / market.volume24hUsd);
  const trades: { at: number; trade: TapeTrade }[] = [];
  for (
    let span = Math.floor(end / spanMs);
    trades.length < limit && span * spanMs > market.opensAt;
    span -= 1
  ) {
    const random = new RandomSource(hash(market.seed, span, 6));
    const at = (span + random.fraction()) * spanMs;
    // The newest span usually reaches past `end`, so its trade appears only once its moment has
    // come.
    if (at > end || at < market.opensAt) continue;
    const side = random.chance(0.5) ? "yes" : "no";
    const usd = TYPICAL_TRADE_USD * random.between(0.1, 1.9);
    trades.push({ at, trade: describeTrade(world, market, side, at, usd, random) });
  }
  // A whale's order is a trade like any other.
  for (const signal of world.part(createSignalFeed).whalesIn(market)) {
    const random = new RandomSource(hash(market.seed, signal.id));
    const trade = describeTrade(world, market, signal.side, signal.at, signal.dollarValue ?? 0, random);
    trades.push({ at: signal.at, trade });
  }
  return trades
    .sort((a, b) => b.at - a.at)
    .slice(0, limit)
    .map(({ trade }) => trade);
}

function describeTrade(
  world: World,
  market: Market,
  side: TapeTrade["side"],
  at: number,
  usd: number,
  random: RandomSource,
): TapeTrade {
  // Priced at the trade's own moment, not now. At 52¢, $130 buys 250 contracts.
  const { askCents } = world.markets.quote(market, side, at);
  const size = Math.max(1, Math.round((usd * 100) / Math.max(1, askCents)));
  const wallet = inventWallet(random);
  return {
    ts: new Date(at).toISOString(),
    side,
    priceCents: askCents,
    size,
    notionalUsd: amountOf(size, askCents),
    taker: `${wallet.slice(0, 6)}…${wallet.slice(-4)}`,
  };
}
