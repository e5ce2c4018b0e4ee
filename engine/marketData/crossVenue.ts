/*
 * Simulates the counterpart of a market on a second venue and compares the prices of the two.
 * Chance is drawn from the market's own seed, so whether a match exists, how sure it is and how
 * far the prices lie apart belong to the market. One pricing function serves both the present
 * figure and the chart series, which keeps the two in step. Refusals share one blank reply and
 * differ in their note.
 */
import { emptyCrossVenue } from "#model/engine/emptyReplies";
import type { ChartRange, CrossVenueMatch, VenuePricePoint } from "#model/engine/terminalMarkets";
import type { Market } from "../markets/market";
import { hashFraction } from "../world/randomSource";
import { HOUR_MS } from "../world/time";
import type { World } from "../world/world";
import { OFFLINE_NOTE } from "./describeMarket";
import { listPrices } from "./priceHistory";

const MATCHED_SHARE = 0.55;
const UNCERTAIN_SHARE = 0.2;
const INVERTED_SHARE = 0.2;
/** The other venue lists no question that is decided sooner. */
const SHORTEST_LIFE_MS = 12 * HOUR_MS;

/** The same question on the second venue, which is simulated like everything else. */
export function findCrossVenue(world: World, market: Market, interval: ChartRange): CrossVenueMatch {
  const unmatched: CrossVenueMatch = {
    ...emptyCrossVenue(),
    conditionId: market.conditionId,
    interval,
    fetchedAt: world.nowIso(),
  };
  if (world.config.terminalOfflineMode) return { ...unmatched, note: OFFLINE_NOTE };
  // The index separates the draws: each number stands for one decision, so reusing one would tie
  // two traits together.
  const draw = (index: number) => hashFraction(market.seed, index, 21);
  if (market.closesAt - market.opensAt < SHORTEST_LIFE_MS || draw(1) > MATCHED_SHARE) {
    return { ...unmatched, note: "The practice copy of Kalshi lists no question like this one." };
  }

  const isUncertain = draw(2) < UNCERTAIN_SHARE;
  const isInverted = draw(3) < INVERTED_SHARE;
  const quote = world.markets.quote(market, "yes");
  // The gap has a lasting part of up to 3 cents and an hourly part of up to 1 cent either way.
  // With draws of 0.9 and 0.25 it is 2.4 - 0.5 = 1.9, so a mid of 40 becomes 42. The clamp keeps
  // the result within 1 to 99.
  const priceThere = (midCents: number, at: number) => {
    const gap = (draw(4) - 0.5) * 6 + (hashFraction(market.seed, Math.floor(at / HOUR_MS), 22) - 0.5) * 2;
    return Math.min(99, Math.max(1, Math.round(midCents + gap)));
  };
  const probability = priceThere(quote.midCents, world.now());
  // Points carry seconds while the gap is drawn from milliseconds, hence the factor. A minute
  // without a price stays null on both venues.
  const series = listPrices(world, market, "yes", interval).map(
    ({ t, p }): VenuePricePoint => ({ t, p, k: p === null ? null : priceThere(p, t * 1000) }),
  );
  const closeTime = new Date(market.closesAt).toISOString();
  return {
    ...unmatched,
    polymarket: {
      title: market.title,
      probability: quote.midCents,
      bid: quote.bidCents,
      ask: quote.askCents,
      volume24hUsd: market.volume24hUsd,
      closeTime,
    },
    kalshi: {
      title: market.eventTitle,
      subtitle: isInverted ? `Not: ${market.title}` : market.title,
      probability,
      bid: Math.max(0, probability - 1),
      ask: Math.min(100, probability + 1),
      volume24hUsd: Math.round(market.volume24hUsd * draw(5)),
      closeTime,
      url: "https://kalshi.com",
      ticker: `KX${market.ticker.replaceAll("-", "")}`,
      side: isInverted ? "no" : "yes",
    },
    match: {
      confidence: isUncertain ? "possible" : "strong",
      score: Math.round((isUncertain ? 0.55 + draw(6) * 0.15 : 0.8 + draw(6) * 0.19) * 100) / 100,
      for: ["Both ask about the same event.", "Both close at the same time."],
      against: isUncertain ? ["The resolution sources are worded differently."] : [],
    },
    spreadCents: isUncertain ? null : Math.round((quote.midCents - probability) * 100) / 100,
    spreadNote: isUncertain ? null : "Polymarket less Kalshi, both at their mid.",
    series,
    overlapPeriods: series.filter(({ p }) => p !== null).length,
    caveats: ["Practice figures: both venues are simulated."],
  };
}
