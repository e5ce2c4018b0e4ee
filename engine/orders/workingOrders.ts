/*
 * Lists what the wallet has resting on the books and cancels a single order by its id. Both
 * functions go by the exchange's working orders at the moment of the call and keep nothing
 * themselves. The list is fixed to the wallet, while a cancel looks only in the account it is
 * given, so an id from the other account is answered like one that has finished.
 */
import type { CancelResult, WorkingOrders } from "#model/engine/terminalOrders";
import { unfilledSize } from "../money/exchangeOrder";
import type { World } from "../world/world";
import { formatCents } from "./orderTexts";
import type { ManualAccount } from "./tradingAccount";

/** Every order that rests on a book for the wallet, whoever placed it, newest first. */
export function listWorkingOrders(world: World, conditionId?: string | null): WorkingOrders {
  const { exchange, markets, config } = world;
  // Null or an empty id keeps the orders of every market.
  const orders = exchange
    .working("wallet")
    .filter((order) => !conditionId || order.conditionId === conditionId)
    .toReversed();
  return {
    orders: orders.map((order) => {
      const { id, action, side, size, filledSize, priceCents, origin } = order;
      // Offline mode reads no book, which leaves bestTouchCents null. Otherwise a buy is compared
      // with the best ask and a sell with the best bid.
      const book = config.terminalOfflineMode ? null : exchange.book(order.conditionId, side);
      return {
        orderId: id,
        conditionId: order.conditionId,
        title: markets.find(order.conditionId)?.title ?? null,
        action,
        side,
        size,
        filledSize,
        remainingSize: unfilledSize(order),
        priceCents,
        bestTouchCents: (action === "buy" ? book?.bestAsk : book?.bestBid) ?? null,
        origin,
      };
    }),
    fetchedAt: world.nowIso(),
    note: null,
  };
}

export function cancelOrder(world: World, orderId: unknown, account: ManualAccount): CancelResult {
  const order = world.exchange.working(account).find(({ id }) => id === orderId);
  // An order can be found and still fail to cancel; both cases get the same answer.
  if (!order || !world.exchange.cancel(order.id)) {
    return { ok: false, message: "This order no longer rests on the book." };
  }
  const { action, side, size, filledSize, priceCents } = order;
  const filled = filledSize > 0 ? ` ${filledSize} of its ${size} contracts had already filled.` : "";
  return {
    ok: true,
    canceledSize: unfilledSize(order),
    message: `Canceled your order to ${action} ${side.toUpperCase()} at ${formatCents(priceCents)}.${filled}`,
  };
}
