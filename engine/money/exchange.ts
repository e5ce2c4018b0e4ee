import type { ContractSide, OrderBook } from "../../model/engine/terminalMarkets";
import type {
  OrderAction,
  OrderOrigin,
  OrderType,
  TerminalOrderStatus,
} from "../../model/engine/terminalOrders";
import type { MarketDirectory } from "../markets/marketDirectory";
import { drawBook } from "../markets/orderBook";
import type { SavedSections } from "../world/savedSections";
import { amountOf, roundCents, takerFeeUsd } from "./dollars";
import type { AccountName, Ledger } from "./ledger";
import { matchOrder } from "./matchOrder";
import { findOrderBlockers } from "./orderBlockers";

export { SMALLEST_ORDER } from "./orderBlockers";

export interface ExchangeRequest {
  account: AccountName;
  origin: OrderOrigin;
  conditionId: string;
  side: ContractSide;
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
  updatedAt: number;
  status: TerminalOrderStatus;
  /** It rests on the book, whole or in part. */
  isWorking: boolean;
  filledSize: number;
  avgFillCents: number | null;
  feeUsd: number;
  /** Why nothing happened, in words for the user. */
  error: string | null;
}

/** What an order would do to the book at this moment. */
export interface OrderEstimate {
  fillableSize: number;
  avgCents: number | null;
  /** The last price that would be touched. */
  worstCents: number | null;
  /** Of the fillable part, without the fee. */
  amountUsd: number;
  feeUsd: number;
  crossesNow: boolean;
  tickCents: number | null;
  /** Why the order can't be sent; empty when it can. */
  blockers: string[];
}

/** Takes every order of the practice world, whoever sends it, and matches it against the simulated books. */
export interface Exchange {
  /** Null for a market that this world doesn't have. */
  book(conditionId: string, side: ContractSide): OrderBook | null;
  estimate(request: ExchangeRequest): OrderEstimate;
  /** A refused order doesn't throw: its status is "rejected" and `error` says why. */
  place(request: ExchangeRequest): ExchangeOrder;
  /** False when the order no longer works. */
  cancel(orderId: string): boolean;
  /** Orders that rest on a book. */
  working(account: AccountName): ExchangeOrder[];
  /** Newest first. */
  orders(account: AccountName, limit?: number): ExchangeOrder[];
  /** Forgets all orders of the account; answers how many. */
  clear(account: AccountName): number;
  /** Cash that no resting order has claimed. */
  freeCashUsd(account: AccountName): number;
  /** Contracts held that no resting order offers. */
  freeSize(account: AccountName, conditionId: string, side: ContractSide): number;
  /** Each change of an order that rested. */
  onUpdate(listener: (order: ExchangeOrder) => void): void;
  /** Fills resting orders that the price has passed; the world calls it every second. */
  matchResting(): void;
}

export interface ExchangeNeeds {
  markets: MarketDirectory;
  ledger: Ledger;
  saved: SavedSections;
  now(): number;
  /** Why the account may not trade at all, such as a wallet while the app is in Paper. */
  refusalFor(account: AccountName): string | null;
}

const KEPT_ORDERS = 2000;

export function createExchange(needs: ExchangeNeeds): Exchange {
  const { markets, ledger, now } = needs;
  const section = needs.saved.section("orders", { orders: [] as ExchangeOrder[], lastId: 0 });
  const listeners: ((order: ExchangeOrder) => void)[] = [];

  function replace(order: ExchangeOrder): ExchangeOrder {
    section.save({ orders: section.value.orders.map((old) => (old.id === order.id ? order : old)) });
    return order;
  }

  function update(order: ExchangeOrder, changes: Partial<ExchangeOrder>): void {
    const next = replace({ ...order, ...changes, updatedAt: now() });
    for (const listen of listeners) listen(next);
  }

  function levelsFor({ conditionId, side, action }: ExchangeRequest) {
    const book = exchange.book(conditionId, side);
    return (action === "buy" ? book?.asks : book?.bids) ?? [];
  }

  const exchange: Exchange = {
    book(conditionId, side) {
      const market = markets.find(conditionId);
      return market && drawBook(market, side, now());
    },

    estimate(request) {
      const { account, conditionId, side, action, priceCents, size } = request;
      const market = markets.find(conditionId);
      const { filledSize, avgCents, worstCents } = matchOrder(levelsFor(request), request);
      const feeUsd = takerFeeUsd(filledSize, avgCents ?? 0);
      return {
        fillableSize: filledSize,
        avgCents,
        worstCents,
        amountUsd: amountOf(filledSize, avgCents ?? 0),
        feeUsd,
        crossesNow: filledSize > 0,
        tickCents: market && markets.quote(market, side).tickCents,
        blockers: findOrderBlockers({
          action,
          priceCents,
          size,
          accountRefusal: needs.refusalFor(account),
          market: market ? (markets.isOpen(market) ? "open" : "closed") : "unknown",
          freeSize: exchange.freeSize(account, conditionId, side),
          freeCashUsd: exchange.freeCashUsd(account),
          feeUsd,
        }),
      };
    },

    place(request) {
      const id = section.value.lastId + 1;
      const estimate = exchange.estimate(request);
      const order: ExchangeOrder = {
        standingId: null,
        ...request,
        id: `practice-${id}`,
        createdAt: now(),
        updatedAt: now(),
        status: "rejected",
        isWorking: false,
        filledSize: 0,
        avgFillCents: null,
        feeUsd: 0,
        error: estimate.blockers.join(" ") || null,
      };
      const placed = order.error ? order : fillNow(order, estimate);
      section.save({ lastId: id, orders: [...section.value.orders, placed].slice(-KEPT_ORDERS) });
      return placed;
    },

    cancel(orderId) {
      const order = section.value.orders.find(({ id, isWorking }) => id === orderId && isWorking);
      if (order) update(order, { isWorking: false, status: "canceled" });
      return order !== undefined;
    },

    working: (account) =>
      section.value.orders.filter((order) => order.account === account && order.isWorking),
    orders: (account, limit = KEPT_ORDERS) =>
      section.value.orders
        .filter((order) => order.account === account)
        .slice(-limit)
        .reverse(),

    clear(account) {
      const kept = section.value.orders.filter((order) => order.account !== account);
      const cleared = section.value.orders.length - kept.length;
      section.save({ orders: kept });
      return cleared;
    },

    freeCashUsd(account) {
      const claimed = exchange
        .working(account)
        .filter(({ action }) => action === "buy")
        .reduce((sum, order) => sum + amountOf(order.size - order.filledSize, order.priceCents), 0);
      return Math.max(0, roundCents(ledger.account(account).cashUsd() - claimed));
    },

    freeSize(account, conditionId, side) {
      const offered = exchange
        .working(account)
        .filter(
          (order) => order.action === "sell" && order.conditionId === conditionId && order.side === side,
        )
        .reduce((sum, order) => sum + order.size - order.filledSize, 0);
      return Math.max(0, (ledger.account(account).holding(conditionId, side)?.size ?? 0) - offered);
    },

    onUpdate: (listener) => void listeners.push(listener),

    matchResting() {
      for (const order of section.value.orders) {
        if (!order.isWorking) continue;
        const market = markets.find(order.conditionId);
        if (!market || !markets.isOpen(market)) {
          update(order, {
            isWorking: false,
            status: "canceled",
            error: "The market closed before it filled.",
          });
          continue;
        }
        const quote = markets.quote(market, order.side);
        // Its place in the queue is unknown, so it fills only once the price has gone past it.
        const isPassed =
          order.action === "buy" ? quote.askCents < order.priceCents : quote.bidCents > order.priceCents;
        if (isPassed) fillResting(order);
      }
    },
  };

  function fillNow(order: ExchangeOrder, { fillableSize, avgCents, feeUsd }: OrderEstimate): ExchangeOrder {
    const isWhole = fillableSize >= order.size;
    const isKilled = order.orderType === "FOK" && !isWhole;
    if (avgCents === null || isKilled) {
      const isWorking = order.orderType === "GTC";
      const nobody = order.account === "wallet" ? "unmatched" : "unfilled";
      return { ...order, isWorking, status: isWorking ? "resting" : nobody };
    }
    recordFill(order, fillableSize, avgCents, feeUsd);
    return {
      ...order,
      status: isWhole ? "filled" : "partial",
      isWorking: order.orderType === "GTC" && !isWhole,
      filledSize: fillableSize,
      avgFillCents: avgCents,
      feeUsd,
    };
  }

  function fillResting(order: ExchangeOrder): void {
    const available = levelsFor(order)[0]?.size ?? 0;
    const size = Math.min(available, order.size - order.filledSize);
    if (size <= 0) return;
    try {
      recordFill(order, size, order.priceCents, 0);
    } catch {
      // The account was reset or emptied since.
      const error = "The account could no longer cover it.";
      update(order, { isWorking: false, status: "canceled", error });
      return;
    }
    const filledSize = order.filledSize + size;
    const paidCents = (order.avgFillCents ?? 0) * order.filledSize + order.priceCents * size;
    const isWhole = filledSize >= order.size;
    update(order, {
      filledSize,
      avgFillCents: paidCents / filledSize,
      status: isWhole ? "filled" : "partial",
      isWorking: !isWhole,
    });
  }

  function recordFill(order: ExchangeOrder, size: number, priceCents: number, feeUsd: number): void {
    const { id: orderId, account, origin, conditionId, side, action } = order;
    ledger.account(account).record({ orderId, origin, conditionId, side, action, size, priceCents, feeUsd });
  }

  return exchange;
}
