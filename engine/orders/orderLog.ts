/*
 * Turns the exchange's order records into the rows that the terminal lists, for the wallet and for
 * the paper account. Both lists share the same basic fields and add their own. The paper list also
 * mixes in settled positions, shaped as sells, so that the end of a position shows among the
 * orders.
 */
import type { OrderLog, PaperOrder, PaperOrders } from "#model/engine/terminalPortfolio";
import { type ExchangeOrder, unfilledSize } from "../money/exchangeOrder";
import { listSettled } from "../portfolio/settledSides";
import type { World } from "../world/world";
import { formatCents, formatUsd } from "./orderTexts";

/** The wallet's orders that the user placed, by a click or by a standing instruction, newest first. */
export function listOrderLog(world: World, limit: number): OrderLog {
  // Filtered before it is cut, so that orders of other origins do not use up the limit.
  const orders = world.exchange
    .orders("wallet")
    .filter(({ origin }) => origin === "manual")
    .slice(0, limit)
    .map((order) => ({
      ...describeOrder(world, order),
      createdAt: new Date(order.createdAt).toISOString(),
      orderType: order.orderType,
      standingId: order.standingId,
      error: order.error,
    }));
  return { orders, fetchedAt: world.nowIso() };
}

/** Orders of the paper account and the settlements of its positions, newest first. */
export function listPaperOrders(world: World, limit: number): PaperOrders {
  // The newest orders up to the limit are enough, as the merged list cannot hold more of them. It
  // is sorted and cut again below, and the time used for sorting is then dropped.
  const placed = world.exchange.orders("paper", limit).map((order) => ({
    at: order.createdAt,
    order: {
      ...describeOrder(world, order),
      orderType: order.orderType,
      restingSize: order.isWorking ? unfilledSize(order) : 0,
      note: order.error ?? explainWait(order),
    },
  }));
  return {
    orders: [...placed, ...listSettlements(world)]
      .sort((a, b) => b.at - a.at)
      .slice(0, limit)
      .map(({ order }) => order),
    fetchedAt: world.nowIso(),
  };
}

function listSettlements(world: World): { at: number; order: PaperOrder }[] {
  // Sides without contracts left at the close were sold before, so they have no settlement to
  // show.
  return listSettled(world, "paper")
    .filter(({ contracts }) => contracts > 0)
    .map(({ conditionId, side, outcome, contracts, payoutUsd, settledAt }) => {
      // A winning contract pays a full dollar and any other outcome counts as 0¢ here.
      const payoutCents = outcome === "won" ? 100 : 0;
      return {
        at: settledAt,
        order: {
          localId: `settled-${conditionId}-${side}`,
          conditionId,
          title: world.markets.find(conditionId)?.title ?? null,
          action: "sell",
          side,
          requestedSize: contracts,
          requestedPriceCents: payoutCents,
          filledSize: contracts,
          avgFillPriceCents: payoutCents,
          status: "settled",
          orderType: "SETTLE",
          restingSize: 0,
          note: `The market resolved and paid ${formatUsd(payoutUsd)}.`,
        },
      };
    });
}

function describeOrder(world: World, order: ExchangeOrder) {
  const { id, conditionId, action, side, size, priceCents, filledSize, avgFillCents, status } = order;
  return {
    localId: id,
    conditionId,
    title: world.markets.find(conditionId)?.title ?? null,
    action,
    side,
    requestedSize: size,
    requestedPriceCents: priceCents,
    filledSize,
    avgFillPriceCents: avgFillCents,
    status,
  };
}

/**
 * Others may wait at the same price, so touching it is not enough. An order that no longer works
 * needs no note.
 */
function explainWait({ isWorking, priceCents }: ExchangeOrder): string | null {
  return isWorking ? `Fills once the market trades through ${formatCents(priceCents)}.` : null;
}
