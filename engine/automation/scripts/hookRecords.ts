/*
 * Translates the engine's markets, positions and signals into the flat records that script hooks
 * receive. Each function stands alone and reads its input without changing it. Prices of markets
 * and signals become fractions of $1, while fields whose names end in Cents keep their unit.
 */
import type { HookRecord } from "#model/scripts/recordKeys";
import type { Signal } from "../../bot/signals";
import { changeOver, totalVolumeUsd } from "../../marketData/describeMarket";
import type { Market } from "../../markets/market";
import { MINUTE_MS } from "../../world/time";
import type { World } from "../../world/world";
import type { LiveFigures } from "./contextFields";
import type { ScriptEntry } from "./scriptEntries";
import { coinOf, nameSide } from "./sideNames";

/** Of all contracts that were ever traded, as many are held on average. */
const HELD_SHARE = 0.3;

/** What `decide_market` is called with */
export function describeMarket(
  world: World,
  market: Market,
  { portfolio }: LiveFigures,
): HookRecord<"market"> {
  const [yes, no] = [world.markets.quote(market, "yes"), world.markets.quote(market, "no")];
  // The middle of the Yes quote stands in for a last price. With a middle of 62 cents and a change
  // of 5, lastPrice is 0.62, priceChange 0.05 and prevPrice 0.57. An unknown change counts as
  // none, so both prices are then equal.
  const lastPrice = yes.midCents / 100;
  const priceChange = (changeOver(world, market, 24) ?? 0) / 100;
  const volume = totalVolumeUsd(world, market);
  return {
    ticker: market.ticker,
    eventTicker: market.eventSlug,
    title: market.title,
    category: market.category,
    slug: market.eventSlug,
    closeTime: describeTime(market.closesAt),
    status: "open",
    yesBid: yes.bidCents / 100,
    yesAsk: yes.askCents / 100,
    noBid: no.bidCents / 100,
    noAsk: no.askCents / 100,
    yesMid: lastPrice,
    noMid: no.midCents / 100,
    lastPrice,
    prevPrice: lastPrice - priceChange,
    priceChange,
    spreadCents: yes.spreadCents,
    volume,
    volume24h: market.volume24hUsd,
    openInterest: Math.round(HELD_SHARE * volume),
    portfolio,
  };
}

/** What `manage`, `on_fill` and `on_settle` are called with */
export function describePosition(
  { markets }: Pick<World, "markets">,
  market: Market,
  at: number,
  { side, contracts, entryCents, pnlUsd }: Pick<ScriptEntry, "side" | "contracts" | "entryCents" | "pnlUsd">,
): HookRecord<"position"> & { pnlUsd: number | null } {
  const coin = coinOf(market);
  // The position is valued at the bid, which is what a sale would bring, and at the given time.
  // Bought at 80 cents with a bid of 92, unrealizedPct is 15; with a bid of 0 it is -100.
  const curBidCents = markets.quote(market, side, at).bidCents;
  return {
    ticker: market.ticker,
    asset: coin,
    side: nameSide(side, coin),
    contracts,
    avgEntryCents: entryCents,
    curBidCents,
    minsLeft: (market.closesAt - at) / MINUTE_MS,
    // The practice engine sells by no price of its own.
    tpPct: null,
    slCents: null,
    unrealizedPct: (curBidCents / entryCents - 1) * 100,
    pnlUsd,
  };
}

/** What `decide_signal` is called with */
export function describeSignal(signal: Signal): HookRecord<"signal"> {
  const { at, source, market, side, priceCents, confidence, edgePts, dollarValue } = signal;
  const { ticker, category, title } = market;
  // The price goes out in both units, so 72 cents become a price of 0.72 and costCents of 72. The
  // source also appears as signalType, and hourUtc and createdAt both follow from the signal's
  // time.
  return {
    ...{ source, ticker, category, title, side, dollarValue, confidence, edgePts },
    price: priceCents / 100,
    costCents: priceCents,
    signalType: source,
    hourUtc: new Date(at).getUTCHours(),
    createdAt: describeTime(at),
  };
}

/** As Python's `fromisoformat` reads it */
function describeTime(at: number): string {
  // ISO texts from JavaScript are in UTC and end in Z, which the scripts' fromisoformat doesn't
  // take, so the offset is written out.
  return new Date(at).toISOString().replace("Z", "+00:00");
}
