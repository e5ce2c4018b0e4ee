/*
 * Tells how far the resolution of the requested markets has come, judged by the time left until
 * each one closes. A market passes from no status to proposed or disputed, and at its close to
 * resolved.
 */
import type { ResolutionStatus, ResolutionsReply } from "#model/engine/venueData";
import type { Market } from "../markets/market";
import { hashFraction } from "../world/randomSource";
import { HOUR_MS } from "../world/time";
import type { World } from "../world/world";

/** How long before its close a market's outcome is proposed. */
const PROPOSED_BEFORE_MS = 2 * HOUR_MS;
const DISPUTED_SHARE = 0.15;

export function listResolutionStatuses(world: World, conditionIds: readonly string[]): ResolutionsReply {
  const resolutions: ResolutionsReply["resolutions"] = {};
  for (const conditionId of conditionIds) {
    // Unknown markets and those too far from their close are left out of the reply, which is still
    // ok.
    const market = world.markets.find(conditionId);
    const status = market && describeResolution(market, world.now());
    if (status) resolutions[conditionId] = status;
  }
  return { ok: true, resolutions };
}

function describeResolution(market: Market, now: number): ResolutionStatus | null {
  const remainingMs = market.closesAt - now;
  if (remainingMs > PROPOSED_BEFORE_MS) return null;
  if (remainingMs <= 0) return { status: "resolved" };
  // The hash depends on the market's seed alone, so a dispute does not come and go between calls.
  // A fraction of 0.10 means disputed, 0.15 means proposed.
  const isDisputed = hashFraction(market.seed, 5) < DISPUTED_SHARE;
  return {
    status: isDisputed ? "disputed" : "proposed",
    wasDisputed: isDisputed,
    extendedReview: false,
    expectedSettlementTime: new Date(market.closesAt).toISOString(),
    settlementTimeBasis: isDisputed ? "dvm_round_estimate" : "liveness",
  };
}
