import type { Complete } from "#model/engine/maybe";
import type { BookLevel } from "#model/engine/terminalMarkets";
import type { OrderAction, OrderOrigin, OrderType, TerminalOrderStatus } from "#model/engine/terminalOrders";
import { dropFloatError } from "#model/values/dropFloatError";
import { amountOf, roundCents } from "./dollars";
import type { AccountName, MarketSide } from "./ledger";

export interface ExchangeRequest extends MarketSide {
  account: AccountName;
  origin: OrderOrigin;
  action: OrderAction;
  /** Limit, in cents of `side`. */
  priceCents: number;
  size: number;
  orderType: OrderType;
  /** The standing instruction that placed it. */
  standingId?: string | null;
}

export interface ExchangeOrder extends Required<ExchangeRequest> {
  id: string;
  createdAt: number;
  status: TerminalOrderStatus;
  /** It rests on the book, whole or in part. */
  isWorking: boolean;
  filledSize: number;
  avgFillCents: number | null;
  /** Of all fills, before the fee. */
  amountUsd: number;
  feeUsd: number;
  /** Why nothing happened, in words for the user. */
  error: string | null;
}

export type OrderDraft = Omit<ExchangeOrder, "id">;

export { MIN_CONTRACTS as SMALLEST_ORDER } from "#model/engine/minContracts";

/** What is left of some contracts; 12.3 less 8 is 4.300000000000001 to a computer. */
export function subtractContracts(size: number, part: number): number {
  return Number((size - part).toFixed(6));
}

/** Contracts of an order that have not filled yet. */
export function unfilledSize({ size, filledSize }: Pick<OrderDraft, "size" | "filledSize">): number {
  return subtractContracts(size, filledSize);
}

/** An order that nothing has happened to yet. */
export function draftOrder(request: ExchangeRequest, at: number): OrderDraft {
  return {
    standingId: null,
    ...request,
    createdAt: at,
    status: "resting",
    isWorking: false,
    filledSize: 0,
    avgFillCents: null,
    amountUsd: 0,
    feeUsd: 0,
    error: null,
  };
}

/** Walks the levels that an order would take, best first, up to its limit. */
export function matchOrder(
  levels: readonly Complete<BookLevel>[],
  order: Pick<ExchangeRequest, "action" | "priceCents" | "size">,
) {
  let restSize = order.size;
  let paidCents = 0;
  for (const level of levels) {
    const isWithinLimit =
      order.action === "buy" ? level.priceCents <= order.priceCents : level.priceCents >= order.priceCents;
    const size = Math.min(level.size, restSize);
    if (!isWithinLimit || size <= 0) break;
    restSize = subtractContracts(restSize, size);
    paidCents += size * level.priceCents;
  }
  const filledSize = subtractContracts(order.size, restSize);
  return { filledSize, avgCents: filledSize > 0 ? dropFloatError(paidCents / filledSize) : null };
}

/** The order after contracts were bought or sold for it. */
export function fillOrder<Order extends OrderDraft>(
  order: Order,
  size: number,
  priceCents: number,
  feeUsd: number,
): Order {
  const restSize = subtractContracts(unfilledSize(order), size);
  const filledSize = subtractContracts(order.size, restSize);
  const isWhole = restSize <= 0;
  const earlierCents = (order.avgFillCents ?? 0) * order.filledSize;
  return {
    ...order,
    status: isWhole ? "filled" : "partial",
    isWorking: order.orderType === "GTC" && !isWhole,
    filledSize,
    avgFillCents: dropFloatError((earlierCents + priceCents * size) / filledSize),
    amountUsd: roundCents(order.amountUsd + amountOf(size, priceCents)),
    feeUsd: roundCents(order.feeUsd + feeUsd),
  };
}
