/*
 * Computes the order book of one side of a market from its quote and the clock, and stores
 * nothing. The best prices come from quoteMarket, the levels step away from them tick by tick, and
 * sizes are drawn from the market's seed, the price and a time period. Prices of both sides are
 * turned into YES cents before a size is drawn, which is what makes the two books mirror each
 * other.
 */
import type { Complete } from "#model/engine/maybe";
import type { BookLevel, ContractSide, OrderBook } from "#model/engine/terminalMarkets";
import { hashFraction } from "../world/randomSource";
import type { Market } from "./market";
import { quoteMarket } from "./marketQuote";

const LEVELS = 12;
/** Resting sizes stay for this long, then some of them change. */
const SIZES_CHANGE_EVERY_MS = 20_000;

/** The book of an open market at one moment; empty once it has closed. */
export function drawBook(market: Market, side: ContractSide, at: number): Complete<OrderBook> {
  const quote = quoteMarket(market, side, at);
  // A closed market still has a quote, and its midCents is then the payout. The levels, best
  // prices and spread go, and both depths become 0.
  const isOpen = at < market.closesAt;
  const asks = isOpen ? drawLevels(market, side, "ask", quote.askCents, quote.tickCents, at) : [];
  const bids = isOpen ? drawLevels(market, side, "bid", quote.bidCents, quote.tickCents, at) : [];
  return {
    conditionId: market.conditionId,
    tokenSide: side,
    bids,
    asks,
    bestBid: bids[0]?.priceCents ?? null,
    bestAsk: asks[0]?.priceCents ?? null,
    spreadCents: isOpen ? quote.spreadCents : null,
    midCents: quote.midCents,
    bidDepthUsd: sumNotional(bids),
    askDepthUsd: sumNotional(asks),
    available: isOpen,
    fetchedAt: new Date(at).toISOString(),
    source: "clob",
    note: isOpen ? null : "This market has closed, so nobody quotes it any more.",
  };
}

function sumNotional(levels: Complete<BookLevel>[]): number {
  return Math.round(levels.reduce((sum, level) => sum + level.notionalUsd, 0));
}

function drawLevels(
  market: Market,
  side: ContractSide,
  kind: "bid" | "ask",
  bestCents: number,
  tickCents: number,
  at: number,
): Complete<BookLevel>[] {
  const step = kind === "ask" ? tickCents : -tickCents;
  const period = Math.floor(at / SIZES_CHANGE_EVERY_MS);
  const levels: Complete<BookLevel>[] = [];
  let cumulative = 0;
  for (let index = 0; index < LEVELS; index += 1) {
    // Rounding to tenths removes the drift of repeated 0.1 steps, which would otherwise show in
    // the prices.
    const priceCents = Math.round((bestCents + index * step) * 10) / 10;
    // Near the edge the book is shorter: bids from 3 with a tick of 1 end after 3, 2 and 1.
    if (priceCents <= 0 || priceCents >= 100) break;
    // An offer of one side is a bid for the other: both books must show the same contracts.
    const yesCents = side === "yes" ? priceCents : 100 - priceCents;
    // A NO ask at 40 and a YES bid at 60 both use the key 600, so they draw the same number.
    const draw = hashFraction(market.seed, Math.round(yesCents * 10), period);
    const notionalUsd = (market.volume24hUsd / 150) * (0.3 + draw) * (1 + index * 0.25);
    // The cheaper side's price turns dollars into contracts, so both books get the same size: 80
    // dollars at 40 or 60 cents give 200. Counting at least 5 cents keeps sizes from exploding
    // near 0 and 100.
    const size = Math.max(
      20,
      Math.round(notionalUsd / (Math.max(5, Math.min(yesCents, 100 - yesCents)) / 100)),
    );
    cumulative += size;
    // The dollars are counted again from the rounded size at this side's own price: 200 contracts
    // at 60 cents are 120.
    levels.push({ priceCents, size, notionalUsd: Math.round(size * priceCents) / 100, cumulative });
  }
  return levels;
}
