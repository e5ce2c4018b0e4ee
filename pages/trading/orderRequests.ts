import type {
  StandingInstruction,
  StandingItem,
  StandingRequest,
  WorkingOrder,
} from "#model/engine/terminalOrders";
import { tavrek } from "#ui/bridge";
import { type Outcome, outcomeOfReply, unreadableOutcome } from "#ui/kit/spending/outcome";

/** The start of the in-flight keys of a market's resting orders. */
export function restingOrdersKey(conditionId: string): string {
  return `resting ${conditionId} `;
}

/** The in-flight key of a reprice. */
export function restingOrderKey({ conditionId, orderId }: WorkingOrder): string {
  return restingOrdersKey(conditionId) + orderId;
}

/** On Market and on Track. An order can be cancelled while it is repriced, which ends that. */
export function cancelKey(order: WorkingOrder): string {
  return `${restingOrderKey(order)} cancel`;
}

/** The wallet's. Fails where the engine couldn't read them: an empty list would say that none rests. */
export async function readRestingOrders(conditionId?: string): Promise<WorkingOrder[]> {
  const { orders, note } = await tavrek.terminal.orders(conditionId);
  if (orders.length === 0 && note) throw new Error(note);
  return orders;
}

export const CANCEL_SUMMARY = "Cancelling a resting order.";

export async function cancelOrder({ orderId }: WorkingOrder): Promise<Outcome<never>> {
  const { status, message } = outcomeOfReply(await tavrek.terminal.cancel(orderId));
  return { status, message };
}

/**
 * The reply has no `ok`: it holds either an `error` or the instructions as they are now. A new one may have a note
 * at once, such as why it waits.
 */
export async function changeStanding(
  request: StandingRequest,
  successMessage = "",
  isPaper?: boolean,
): Promise<Outcome> {
  const reply = await tavrek.terminal.standing(request, isPaper);
  if (reply?.error) return outcomeOfReply({ ok: false, message: reply.error });
  if (!Array.isArray(reply?.instructions)) return unreadableOutcome;
  const added = request.action === "add" ? findAdded(reply.instructions, request.item, isPaper) : null;
  // The engine may have acted on it at once, and not have been able to sell.
  if (added?.armed === false && !added.firedAt) return outcomeOfReply({ ok: false, message: added.note });
  return { status: "ok", message: [successMessage, added?.note].filter(Boolean).join(" ") };
}

/** There may be older ones like it, also of the other mode. */
function findAdded(
  instructions: StandingInstruction[],
  wanted: StandingItem,
  isPaper: boolean | undefined,
): StandingInstruction | undefined {
  const alike = instructions.filter(
    ({ conditionId, side, kind, triggerCents, paper = isPaper }) =>
      conditionId === wanted.conditionId &&
      side === wanted.side &&
      kind === wanted.kind &&
      triggerCents === wanted.triggerCents &&
      paper === isPaper,
  );
  return alike.find(({ armed }) => armed) ?? alike[0];
}
