import type { Complete } from "#model/engine/maybe";
import type { ContractSide, OrderBook } from "#model/engine/terminalMarkets";
import type { MarketDirectory } from "../markets/marketDirectory";
import { QUOTE_LASTS_MS } from "../markets/marketQuote";
import { drawBook } from "../markets/orderBook";
import type { SavedSections } from "../world/savedSections";
import { amountOf, roundCents, takerFeeUsd } from "./dollars";
import {
  draftOrder,
  type ExchangeOrder,
  type ExchangeRequest,
  fillOrder,
  matchOrder,
  type OrderDraft,
  subtractContracts,
  unfilledSize,
} from "./exchangeOrder";
import type { AccountName, Ledger } from "./ledger";
import { findOrderBlockers } from "./orderBlockers";
import { createOrderList } from "./orderList";

/** What an order would do to the book at this moment. */
export interface OrderEstimate {
  fillableSize: number;
  avgCents: number | null;
  /** Of the fillable part, without the fee. */
  amountUsd: number;
  feeUsd: number;
  tickCents: number | null;
  /** Why the order can't be sent; empty when it can. */
  blockers: string[];
}

/** Takes every order of the practice world, whoever sends it, and matches it against the simulated books. */
export interface Exchange {
  /** Null for a market that this world doesn't have. */
  book(conditionId: string, side: ContractSide): Complete<OrderBook> | null;
  /** Without `at`, against the book as it is now. The order that it `replaces` claims nothing. */
  estimate(request: ExchangeRequest, at?: number, replaces?: ExchangeOrder): OrderEstimate;
  /**
   * A refused order doesn't throw: its status is "rejected" and `error` says why. Unless it can rest, it also takes
   * offers that have gone since it was priced.
   */
  place(request: ExchangeRequest, pricedAt?: number): ExchangeOrder;
  /** Keeps an attempt that is not even sent, so that the log shows it like every other one. */
  refuse(request: ExchangeRequest, reason: string): ExchangeOrder;
  /** False when the order no longer works. */
  cancel(orderId: string): boolean;
  /** Orders that rest on a book. */
  working(account: AccountName): ExchangeOrder[];
  /** Newest first. */
  orders(account: AccountName, limit?: number): ExchangeOrder[];
  /** Keeps orders that no book ever saw, oldest first: refused ones and those of the past. */
  record(orders: OrderDraft[]): ExchangeOrder[];
  /** Forgets all orders of the account; returns how many. */
  clear(account: AccountName): number;
  /** Forgets those that no longer rest on a book; returns how many. */
  clearFinished(account: AccountName): number;
  /** Cash that no resting order has claimed. */
  freeCashUsd(account: AccountName, replaces?: ExchangeOrder): number;
  /** Contracts held that no resting order offers. */
  freeSize(account: AccountName, conditionId: string, side: ContractSide, replaces?: ExchangeOrder): number;
  /** Each change of an order that rested. */
  onUpdate(listener: (order: ExchangeOrder) => void): void;
  /** Fills resting orders that the price has passed; the world calls it every second. */
  matchResting(): void;
}

/**
 * How long an offer that has gone can still be taken at most: shortly before a close, prices here move by cents a
 * second, faster than anyone can read one and confirm it.
 */
const OFFERS_LAST_MS = 3000;

interface ExchangeDeps {
  markets: MarketDirectory;
  ledger: Ledger;
  saved: SavedSections;
  now(): number;
  /** Why the account may not trade at all, such as a wallet while the app is in Paper. */
  refusalFor(account: AccountName): string | null;
}

export function createExchange(deps: ExchangeDeps): Exchange {
  const { markets, ledger, now } = deps;
  const list = createOrderList(deps.saved);
  const listeners: ((order: ExchangeOrder) => void)[] = [];

  function update(order: ExchangeOrder, changes: Partial<ExchangeOrder>): void {
    const next = { ...order, ...changes };
    list.replace(next);
    for (const listen of listeners) listen(next);
  }

  function levelsFor({ conditionId, side, action }: ExchangeRequest, at = now()) {
    const market = markets.find(conditionId);
    const book = market && drawBook(market, side, at);
    return (action === "buy" ? book?.asks : book?.bids) ?? [];
  }

  /** The newest moment since then at which somebody takes the order, or now. */
  function findMatchingMoment(request: ExchangeRequest, pricedAt: number): number {
    const neededSize = request.orderType === "FOK" ? request.size : Number.MIN_VALUE;
    const oldestAt = request.orderType === "GTC" ? now() : Math.max(pricedAt, now() - OFFERS_LAST_MS);
    for (let at = now(); at > oldestAt - QUOTE_LASTS_MS; at -= QUOTE_LASTS_MS) {
      const moment = Math.max(at, oldestAt);
      if (matchOrder(levelsFor(request, moment), request).filledSize >= neededSize) return moment;
    }
    return now();
  }

  const exchange: Exchange = {
    book(conditionId, side) {
      const market = markets.find(conditionId);
      return market && drawBook(market, side, now());
    },

    estimate(request, at, replaces) {
      const { account, conditionId, side, action, priceCents, size } = request;
      const market = markets.find(conditionId);
      const { filledSize, avgCents } = matchOrder(levelsFor(request, at), request);
      const feeUsd = takerFeeUsd(filledSize, avgCents ?? 0);
      const tickCents = market && markets.quote(market, side).tickCents;
      return {
        fillableSize: filledSize,
        avgCents,
        amountUsd: amountOf(filledSize, avgCents ?? 0),
        feeUsd,
        tickCents,
        blockers: findOrderBlockers({
          action,
          priceCents,
          size,
          accountRefusal: deps.refusalFor(account),
          tickCents,
          isOpen: market !== null && markets.isOpen(market),
          freeSize: exchange.freeSize(account, conditionId, side, replaces),
          freeCashUsd: exchange.freeCashUsd(account, replaces),
          feeUsd,
        }),
      };
    },

    place(request, pricedAt = now()) {
      const estimate = exchange.estimate(request, findMatchingMoment(request, pricedAt));
      if (estimate.blockers.length > 0) return exchange.refuse(request, estimate.blockers.join(" "));
      const [order] = list.add([draftOrder(request, now())]) as [ExchangeOrder];
      const placed = fillNow(order, estimate);
      list.replace(placed);
      return placed;
    },

    refuse(request, error) {
      const refused = { ...draftOrder(request, now()), status: "rejected", error } as const;
      return list.add([refused])[0] as ExchangeOrder;
    },

    cancel(orderId) {
      const order = list.all().find(({ id, isWorking }) => id === orderId && isWorking);
      if (order) update(order, { isWorking: false, status: "canceled" });
      return order !== undefined;
    },

    working: (account) => list.all().filter((order) => order.account === account && order.isWorking),
    orders: (account, limit = Number.POSITIVE_INFINITY) =>
      list
        .all()
        .filter((order) => order.account === account)
        .slice(-limit)
        .reverse(),
    record: list.add,
    clear: (account) => list.drop((order) => order.account === account),
    clearFinished: (account) => list.drop((order) => order.account === account && !order.isWorking),

    freeCashUsd(account, replaces) {
      const claimed = exchange
        .working(account)
        .filter(({ action, id }) => action === "buy" && id !== replaces?.id)
        .reduce((sum, order) => sum + amountOf(unfilledSize(order), order.priceCents), 0);
      return Math.max(0, roundCents(ledger.account(account).cashUsd() - claimed));
    },

    freeSize(account, conditionId, side, replaces) {
      const offered = exchange
        .working(account)
        .filter((order) => order.action === "sell" && order.id !== replaces?.id)
        .filter((order) => order.conditionId === conditionId && order.side === side)
        .reduce((sum, order) => sum + unfilledSize(order), 0);
      const held = ledger.account(account).holding(conditionId, side)?.size ?? 0;
      return Math.max(0, subtractContracts(held, offered));
    },

    onUpdate: (listener) => void listeners.push(listener),

    matchResting() {
      for (const order of list.all()) {
        // What filled before it may have had it taken back.
        if (!order.isWorking || !list.all().includes(order)) continue;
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
    const isKilled = order.orderType === "FOK" && fillableSize < order.size;
    if (avgCents === null || isKilled) {
      const isWorking = order.orderType === "GTC";
      const nobody = order.account === "wallet" ? "unmatched" : "unfilled";
      return { ...order, isWorking, status: isWorking ? "resting" : nobody };
    }
    recordFill(order, fillableSize, avgCents, feeUsd);
    return fillOrder(order, fillableSize, avgCents, feeUsd);
  }

  function fillResting(order: ExchangeOrder): void {
    const available = levelsFor(order)[0]?.size ?? 0;
    const size = Math.min(available, unfilledSize(order));
    if (size <= 0) return;
    try {
      recordFill(order, size, order.priceCents, 0);
    } catch {
      // The account was reset or emptied since.
      const error = "The account could no longer cover it.";
      update(order, { isWorking: false, status: "canceled", error });
      return;
    }
    update(order, fillOrder(order, size, order.priceCents, 0));
  }

  function recordFill(order: ExchangeOrder, size: number, priceCents: number, feeUsd: number): void {
    const { id: orderId, account, origin, conditionId, side, action } = order;
    const fill = { orderId, origin, conditionId, side, action, size, priceCents, feeUsd };
    ledger.account(account).record(fill);
  }

  return exchange;
}
