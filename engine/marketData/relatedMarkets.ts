/*
 * Reports the other markets of a market's event, with the YES mid price of each leg in cents. The
 * sum covers the whole event, this market and the legs beyond `limit` included. Offline, no event
 * is read: rows are empty, and the sum and `negRisk` are null.
 */
import type { Complete } from "#model/engine/maybe";
import type { RelatedMarkets } from "#model/engine/terminalMarkets";
import type { Market } from "../markets/market";
import type { World } from "../world/world";
import { OFFLINE_NOTE } from "./describeMarket";

/** The other markets of the same event. */
export function describeRelated(world: World, market: Market, limit = 20): Complete<RelatedMarkets> {
  const isOffline = world.config.terminalOfflineMode;
  const event = isOffline ? [] : world.markets.listEvent(market);
  // Mids of 61.5, 30.2 and 9 sum to 100.7, kept to a tenth.
  const midOf = (leg: Market) => world.markets.quote(leg, "yes").midCents;
  const siblings = event.filter(({ conditionId }) => conditionId !== market.conditionId);
  return {
    conditionId: market.conditionId,
    eventSlug: market.eventSlug,
    rows: siblings.slice(0, limit).map((leg) => ({
      conditionId: leg.conditionId,
      title: leg.title,
      probability: midOf(leg),
      volume24hUsd: leg.volume24hUsd,
      gapCents: null,
      contradicts: false,
    })),
    sumProbability: isOffline ? null : Math.round(event.reduce((sum, leg) => sum + midOf(leg), 0) * 10) / 10,
    negRisk: isOffline ? null : market.negRisk,
    fetchedAt: world.nowIso(),
    note: isOffline ? OFFLINE_NOTE : null,
  };
}
