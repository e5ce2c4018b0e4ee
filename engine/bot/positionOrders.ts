/*
 * Turns a plan for a position into a wallet order, fits a buy to a budget and reads the exchange's
 * order back into position fields. Nothing here keeps state or sends anything: each function
 * returns a value for its caller to use. The origin written into a request comes from the same
 * mapping that profit queries use to group positions by engine.
 */
import type { PositionSource } from "#model/engine/ledger";
import type { OrderOrigin, OrderType, TerminalOrderStatus } from "#model/engine/terminalOrders";
import { amountOf } from "../money/dollars";
import type { Exchange } from "../money/exchange";
import { type ExchangeOrder, type ExchangeRequest, SMALLEST_ORDER } from "../money/exchangeOrder";
import type { PositionRecord } from "./positionRecord";

type OrderPlan = Omit<ExchangeRequest, "account" | "origin" | "orderType" | "standingId"> & {
  source: PositionSource;
  /** FAK when left out. */
  orderType?: OrderType;
};

/**
 * A status missing here is judged by its fill in readOrderOutcome: "partial" if any contracts were
 * filled, otherwise "canceled".
 */
const positionStatuses: Partial<Record<TerminalOrderStatus, PositionRecord["status"]>> = {
  resting: "submitted",
  partial: "partial",
  filled: "filled",
  rejected: "error",
};

export function writeWalletOrder({ source, orderType = "FAK", ...plan }: OrderPlan): ExchangeRequest {
  return { account: "wallet", origin: originOf(source), orderType, ...plan };
}

/** How much of a buy these dollars pay at this moment's book; 0 when that is less than the smallest order. */
export function cutToCost(exchange: Exchange, order: ExchangeRequest, mostUsd: number): number {
  const { fillableSize, amountUsd } = exchange.estimate(order);
  // The unfilled rest of a GTC order stays in the book, so it is budgeted at the limit price.
  const restingSize = order.orderType === "GTC" ? order.size - fillableSize : 0;
  const costUsd = amountUsd + amountOf(restingSize, order.priceCents);
  // Scales by cost and rounds down: 200 contracts costing $100 with $40 to spend become 80.
  const size = costUsd > mostUsd ? Math.floor((order.size * mostUsd) / costUsd) : order.size;
  return size < SMALLEST_ORDER ? 0 : size;
}

/** What a position takes over from its order. */
export function readOrderOutcome(order: ExchangeOrder): Partial<PositionRecord> {
  const { id: orderId, status, filledSize, avgFillCents, amountUsd, feeUsd } = order;
  return {
    orderId,
    status: positionStatuses[status] ?? (filledSize > 0 ? "partial" : "canceled"),
    filledContracts: filledSize,
    avgFillPriceCents: avgFillCents === null ? null : Math.round(avgFillCents * 10) / 10,
    costUsd: avgFillCents === null ? null : amountUsd,
    feeUsd,
  };
}

/** Who sends the orders of such a position. */
export function originOf(source: PositionSource): OrderOrigin {
  if (source === "copy" || source === "external") return source;
  return source.startsWith("script:") ? "script" : "main";
}
