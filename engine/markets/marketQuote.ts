import type { ContractSide } from "#model/engine/terminalMarkets";
import { hashFraction } from "../world/randomSource";
import type { Market } from "./market";

/** Cents of one side. Somebody always quotes an open practice market, so bid and ask are never unknown. */
export interface MarketQuote {
  bidCents: number;
  askCents: number;
  midCents: number;
  spreadCents: number;
  /** 1, or 0.1 close to 0 and 100. */
  tickCents: number;
}

/** Below this many cents, and above 100 less as many, prices move in tenths. */
const FINE_TICKS_BELOW_CENTS = 4;
/** Liquid markets are quoted one tick wide. */
const LIQUID_VOLUME_USD = 150_000;
const SPREAD_CHANGES_EVERY_MS = 45_000;
/** Bid and ask stand still for this long, so what was on offer a moment ago can be told exactly. */
export const QUOTE_LASTS_MS = 1000;

export function quoteMarket(market: Market, side: ContractSide, at: number): MarketQuote {
  const yes = quoteYes(market, at);
  return side === "yes" ? yes : quoteOtherSide(yes);
}

function quoteYes(market: Market, at: number): MarketQuote {
  if (at >= market.closesAt) {
    const paidCents = market.chanceAt(at) * 100;
    return { bidCents: paidCents, askCents: paidCents, midCents: paidCents, spreadCents: 0, tickCents: 0.1 };
  }
  const fairCents = market.chanceAt(at - (at % QUOTE_LASTS_MS)) * 100;
  const isFine = fairCents < FINE_TICKS_BELOW_CENTS || fairCents > 100 - FINE_TICKS_BELOW_CENTS;
  const tickCents = isFine ? 0.1 : 1;
  const spreadTicks = drawSpreadTicks(market, at);
  const highestBid = 100 / tickCents - 1 - spreadTicks;
  const bidTicks = Math.round(fairCents / tickCents - spreadTicks / 2);
  const bidCents = roundTenth(Math.min(highestBid, Math.max(1, bidTicks)) * tickCents);
  const spreadCents = roundTenth(spreadTicks * tickCents);
  return {
    bidCents,
    askCents: roundTenth(bidCents + spreadCents),
    midCents: roundHundredth(bidCents + spreadCents / 2),
    spreadCents,
    tickCents,
  };
}

function quoteOtherSide(quote: MarketQuote): MarketQuote {
  return {
    ...quote,
    bidCents: roundTenth(100 - quote.askCents),
    askCents: roundTenth(100 - quote.bidCents),
    midCents: roundHundredth(100 - quote.midCents),
  };
}

function drawSpreadTicks(market: Market, at: number): number {
  const usual = market.volume24hUsd >= LIQUID_VOLUME_USD ? 1 : 2;
  const mood = hashFraction(market.seed, Math.floor(at / SPREAD_CHANGES_EVERY_MS), 2);
  return usual + (mood < 0.12 ? 1 : 0);
}

function roundTenth(value: number): number {
  return Math.round(value * 10) / 10;
}

function roundHundredth(value: number): number {
  return Math.round(value * 100) / 100;
}
