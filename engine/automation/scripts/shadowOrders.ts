/*
 * Works out how shadow orders ended. Results aren't stored: each reading looks up the order's
 * market and its outcome, so an order resolves without being written again.
 */
import type { Complete } from "#model/engine/maybe";
import type { ShadowOrder } from "#model/engine/scripts";
import { amountOf, roundCents, takerFeeUsd } from "../../money/dollars";
import type { World } from "../../world/world";
import { createScriptStore, type StoredOrder } from "./scriptStore";
import { nameSide } from "./sideNames";

/** Newest first */
export function listShadowOrders(world: World, scriptId: string): Complete<ShadowOrder>[] {
  const orders = world.part(createScriptStore).orders(scriptId);
  return orders.map((order) => describeOrder(world, order));
}

export function describeOrder({ markets }: World, order: StoredOrder): Complete<ShadowOrder> {
  const { id, at, asset, ticker, contracts, entryCents, refused, note, reason, side, conditionId } = order;
  const market = markets.find(conditionId);
  // A refused order bought nothing, so it stays unresolved whatever its market does.
  const outcome = market && !refused ? markets.outcome(market) : null;
  const won = outcome === side;
  // A winning contract pays $1. If 10 contracts cost $6.20 with the fee, a win makes $3.80 and a
  // loss costs the whole $6.20.
  const paidUsd = roundCents(amountOf(contracts, entryCents) + takerFeeUsd(contracts, entryCents));
  return {
    ...{ id, at, ticker, contracts, entryCents, refused, note, reason },
    asset: asset ?? ticker,
    side: nameSide(side, asset),
    resolved: outcome !== null,
    won: outcome !== null && won,
    pnlUsd: outcome === null ? null : roundCents((won ? contracts : 0) - paidUsd),
  };
}
