import type { RepriceResult } from "#model/bridge/desktopBridge";
import type { Maybe } from "#model/engine/maybe";
import { readRemainingSize } from "#model/engine/remainingSize";
import type { OrderPreview, OrderRequest, WorkingOrders } from "#model/engine/terminalOrders";
import { failResult } from "#model/results/resultEnvelope";
import { dropFloatError } from "#model/values/dropFloatError";
import { withdrawals } from "../withdrawals";
import type { GroupHandlers } from "./handlerTable";
import { isOtherMode } from "./otherMode";
import { terminalOrderHandlers } from "./terminalOrderHandlers";

/** What has gone must not cost the resting order. */
const NOBODY = "nobody takes this price any more.";
const OTHER_OFFER = "the engine no longer prices this as you confirmed it.";

/** Orders that the user has cancelled: what is to replace one isn't wanted any more. */
const canceledByUser = new Set<string>();

/** Making a resting order fill now, or not at all. */
export const repriceHandlers = {
  cancel(host, orderId) {
    canceledByUser.add(orderId);
    return terminalOrderHandlers.cancel(host, orderId);
  },

  /**
   * Cancels first, so that both orders are never on the book together. The window that asks may be closed meanwhile: were
   * the steps its own, the order would stay cancelled with nothing in its place.
   */
  async reprice(host, orderId, replacement) {
    const before = { ...withdrawals };
    canceledByUser.delete(orderId);
    const findObstacle = () => {
      if (isOtherMode(host, false) || withdrawals.toPaper > before.toPaper)
        return "the app switched to Paper meanwhile";
      return withdrawals.ofWallet > before.ofWallet ? "the wallet was changed meanwhile" : null;
    };
    let step: RepriceResult["step"] = "read";
    let rest = replacement;
    try {
      const [listed, preview] = await Promise.all([
        terminalOrderHandlers.orders(host, { conditionId: replacement.conditionId }),
        terminalOrderHandlers.preview(host, replacement),
      ]);
      const problem =
        findObstacle() ?? findChange(listed, orderId, replacement) ?? whyNotPlaced(preview, replacement);
      if (problem) return { step, rest, obstacle: problem };

      step = "cancel";
      const reply = await terminalOrderHandlers.cancel(host, orderId);
      if (reply.ok) rest = shrinkOrder(replacement, reply.canceledSize);
      if (!reply.ok || rest.size === 0) return { step, rest, reply };
      const obstacle = findObstacle();
      if (obstacle) return { step, rest, obstacle };

      step = "place";
      if (withdrawals.ofAll > before.ofAll || canceledByUser.has(orderId))
        return { step, rest, reply: failResult("You asked to cancel it, or to sell everything, meanwhile.") };
      return { step, rest, reply: await terminalOrderHandlers.place(host, rest) };
    } catch (error) {
      return { step, rest, error: String(error) };
    }
  },
} satisfies Partial<GroupHandlers<"terminal">>;

/** What has filled since the order was listed would be traded twice. */
function findChange({ orders, note }: WorkingOrders, orderId: string, { size }: OrderRequest): string | null {
  const order = orders.find((each) => each.orderId === orderId);
  if (!order) return note || "your order is no longer on the book.";
  if ((order.bestTouchCents ?? null) === null) return NOBODY;
  return readRemainingSize(order) === size ? null : "part of your order has filled meanwhile.";
}

/** Sent now, it would be refused or find nobody. */
function whyNotPlaced(now: OrderPreview, { confirmUsd }: OrderRequest): string | null {
  const [blocker] = now.blockers;
  if (blocker) return blocker;
  if (now.crossesNow === false) return NOBODY;
  return now.costUsd !== confirmUsd || now.paper ? OTHER_OFFER : null;
}

/** What the cancel no longer found on the book has filled, and isn't traded again. Not every engine tells. */
function shrinkOrder(order: OrderRequest, canceledSize: Maybe<number>): OrderRequest {
  // Exchanges write sizes as text, which engines may pass on.
  const size = Math.max(0, Number(canceledSize ?? order.size));
  if (!(size < order.size)) return order;
  return { ...order, size, confirmUsd: dropFloatError((order.confirmUsd * size) / order.size) };
}
