import { useEffect, useEffectEvent, useState } from "react";
import { isAccountLive } from "#model/config/accountMode";
import type { Maybe } from "#model/engine/maybe";
import type { OrderPreview, OrderRequest, WorkingOrder } from "#model/engine/terminalOrders";
import { clamp } from "#model/values/clamp";
import { dropFloatError } from "#model/values/dropFloatError";
import { tavrek } from "#ui/bridge";
import { formatCentsExact, formatContracts, isMissing } from "#ui/kit/formatters";
import { endSentence, type Outcome, outcomeOfError, outcomeOfReply } from "#ui/kit/spending/outcome";
import { type SpendingFlow, useSpendingFlow } from "#ui/kit/spending/useSpendingFlow";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import type { AppSource } from "#ui/shell/store/appContexts";
import { useAppSource } from "#ui/shell/store/useApp";
import { type CancelOutcome, cancelOrder, restingOrderKey } from "../../orderRequests";
import { useOrderRoute } from "../../useOrderRoute";
import { crossToWholeCent } from "../crossToWholeCent";

/** Shown in the order's row; the outcome's message stands in where there is none. */
type Note = string;

export interface Reprice {
  /** Null when there is no price to cross to. */
  replacement: OrderRequest | null;
  /** The replacement under review. */
  offered: OrderRequest | null;
  note: Note | null;
  flow: SpendingFlow<OrderPreview, Note>;
  open: () => void;
  close: () => void;
}

/** Each request ends sooner. */
const LONGEST_WAIT_MS = 60_000;
const PRICE_GONE = "Nobody takes this price any more, so your order would be cancelled for nothing.";

/** Cancels a resting order and sends what is left of it again, at a price that fills now. */
export function useReprice(order: WorkingOrder, onChanged: () => void): Reprice {
  const app = useAppSource();
  const replacement = draftReplacement(order);
  const [offered, setOffered] = useState<OrderRequest | null>(null);
  const [note, setNote] = useState<Note | null>(null);

  const flow = useSpendingFlow<OrderRequest, OrderPreview, Note>({
    key: restingOrderKey(order),
    ...useOrderRoute(),
    request: offered,
    isPreviewTheReview: true,
    fetchPreview: (request) => tavrek.terminal.preview(request),
    onPricingFailed: () => {
      setOffered(null);
      setNote("Could not price the replacement, so nothing was cancelled.");
    },
    amountUsd: ({ costUsd }) => costUsd,
    blockers: (preview) => (findsNobody(preview) ? [...preview.blockers, PRICE_GONE] : preview.blockers),
    summarize: ({ size, side, priceCents }) =>
      `Repricing ${size} ${side.toUpperCase()} to ${formatCentsExact(priceCents)}.`,
    send: (request, { costUsd }) => replaceOrder(order, { ...request, confirmUsd: costUsd ?? 0 }, app),
    onSettled: ({ message, detail }) => {
      setNote(detail ?? message);
      setOffered(null);
      onChanged();
    },
  });

  // A fill or a new best price changes what would be sent, so it has to be reviewed again.
  const isOutdated = offered !== null && JSON.stringify(offered) !== JSON.stringify(replacement);
  const isRead = flow.preview !== null && flow.blockers.length === 0;
  useEffect(() => {
    if (!isOutdated || flow.isSending) return;
    setOffered(isRead ? null : replacement);
    if (isRead) setNote("The price moved while you were confirming — read the new cost and confirm again.");
  }, [isOutdated, isRead, flow.isSending, replacement]);

  const isPriceGone = !flow.isPricing && flow.preview !== null && findsNobody(flow.preview);
  const readAgain = useEffectEvent(onChanged);
  useEffect(() => {
    if (isPriceGone) readAgain();
  }, [isPriceGone]);
  // Each list may bring another price, and at the same one somebody may be back.
  const priceAgain = useEffectEvent(() => isPriceGone && flow.renew());
  // biome-ignore lint/correctness/useExhaustiveDependencies: each list brings the order anew
  useEffect(() => void priceAgain(), [order]);

  return {
    replacement,
    offered,
    note,
    flow,
    open: () => {
      setNote(null);
      setOffered(replacement);
    },
    close: () => setOffered(null),
  };
}

function findsNobody({ crossesNow }: OrderPreview): boolean {
  return crossesNow === false;
}

/**
 * Cancels first, so that both orders are never on the book together. The mode is read from the store, since the
 * row may be long gone when the cancel returns; for the same reason each message tells the whole story.
 */
async function replaceOrder(
  order: WorkingOrder,
  replacement: OrderRequest,
  app: AppSource,
): Promise<Outcome<Note>> {
  const confirmedAtMs = Date.now();
  let hasLeftLive = false;
  const unsubscribe = app.subscribe(() => {
    const { config } = app.getSnapshot();
    hasLeftLive ||= config !== null && !isAccountLive(config);
  });
  const findObstacle = () => {
    if (hasLeftLive) return "the app switched to Paper meanwhile";
    return Date.now() - confirmedAtMs > LONGEST_WAIT_MS ? "the computer slept meanwhile" : null;
  };
  const change = await findChangeSince(order, replacement);
  const problem = findObstacle() ?? change;
  if (problem) {
    unsubscribe();
    return { status: "refused", message: `Nothing was repriced — ${endSentence(problem)}` };
  }

  const cancel: CancelOutcome = await cancelOrder(order).catch(outcomeOfError);
  unsubscribe();
  if (cancel.status === "refused") {
    return { ...cancel, detail: `Nothing was repriced — the cancel failed: ${cancel.message}` };
  }
  if (cancel.status === "unknown") {
    return {
      ...cancel,
      message: `The cancel was not confirmed, so no replacement was sent. ${cancel.message}`,
    };
  }
  const rest = shrinkOrder(replacement, cancel.canceledSize);
  if (rest.size === 0) {
    const message = "Your order filled completely before it could be cancelled, so no replacement was sent.";
    return { status: "ok", message };
  }
  const obstacle = findObstacle();
  if (obstacle) {
    const message = `Your resting order was cancelled, but ${obstacle}, so no replacement was sent. Nothing is on the book now.`;
    return { status: "refused", message };
  }

  const { status, message } = await tavrek.terminal
    .place(rest, confirmedAtMs)
    .then(outcomeOfReply, outcomeOfError);
  const filledSize = dropFloatError(replacement.size - rest.size);
  const fills =
    filledSize > 0
      ? `${formatContracts(filledSize)} of ${formatContracts(replacement.size)} contracts filled before the cancel, so the replacement was for ${formatContracts(rest.size)}. `
      : "";
  const messages = {
    ok: message,
    refused: `Your resting order was cancelled but the replacement was refused: ${endSentence(message)} Nothing is on the book now.`,
    unknown: `Your resting order was cancelled and the replacement was sent. ${message}`,
  };
  return { status, message: fills + messages[status] };
}

/** What the cancel no longer found on the book has filled, and isn't traded again. Not every engine tells. */
function shrinkOrder(order: OrderRequest, canceledSize: Maybe<number>): OrderRequest {
  // Exchanges write sizes as text, which engines may pass on.
  const size = Math.max(0, Number(canceledSize ?? order.size));
  if (!(size < order.size)) return order;
  return { ...order, size, confirmUsd: dropFloatError((order.confirmUsd * size) / order.size) };
}

/** What has filled since the order was listed would be traded twice. */
async function findChangeSince(order: WorkingOrder, replacement: OrderRequest): Promise<string | null> {
  try {
    const { orders, note } = await tavrek.terminal.orders(order.conditionId);
    const newest = orders.find(({ orderId }) => orderId === order.orderId);
    if (!newest) return note || "your order is no longer on the book.";
    return remainingSize(newest) === replacement.size ? null : "part of your order has filled meanwhile.";
  } catch (error) {
    return `your order could not be read again: ${friendlyError(error)}`;
  }
}

/** A marketable order for what is left of a resting one; null when there is no price or nothing left. */
export function draftReplacement(order: WorkingOrder): OrderRequest | null {
  const { conditionId, side, action, bestTouchCents } = order;
  const size = remainingSize(order);
  if (isMissing(bestTouchCents) || size === null || size <= 0) return null;
  // At 0¢ a sell would have no limit, and a buy at 100¢ none either.
  const priceCents = clamp(crossToWholeCent(bestTouchCents, action), 1, 99);
  return { conditionId, side, action, priceCents, size, orderType: "FAK", confirmUsd: 0, paper: false };
}

function remainingSize({ remainingSize, size, filledSize }: WorkingOrder): number | null {
  return remainingSize ?? (isMissing(size) ? null : dropFloatError(size - (filledSize ?? 0)));
}
