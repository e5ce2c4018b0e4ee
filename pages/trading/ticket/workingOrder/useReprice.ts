import { useEffect, useEffectEvent, useState } from "react";
import { readRemainingSize } from "#model/engine/remainingSize";
import type { OrderPreview, OrderRequest, WorkingOrder } from "#model/engine/terminalOrders";
import { endSentence } from "#model/texts/endSentence";
import { clamp } from "#model/values/clamp";
import { dropFloatError } from "#model/values/dropFloatError";
import { tavrek } from "#ui/bridge";
import { formatCentsExact, formatContracts, isMissing } from "#ui/kit/formatters";
import { type Outcome, outcomeOfError, outcomeOfReply } from "#ui/kit/spending/outcome";
import { type SpendingFlow, useSpendingFlow } from "#ui/kit/spending/useSpendingFlow";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import { restingOrderKey } from "../../orderRequests";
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

const PRICE_GONE = "Nobody takes this price any more, so your order would be cancelled for nothing.";

/** Cancels a resting order and sends what is left of it again, at a price that fills now. */
export function useReprice(order: WorkingOrder, onChanged: () => void): Reprice {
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
    send: (request, { costUsd }) => reprice(order, { ...request, confirmUsd: costUsd ?? 0 }),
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

/** The row may be long gone when the answer comes, so each message tells the whole story. */
async function reprice({ orderId }: WorkingOrder, replacement: OrderRequest): Promise<Outcome<Note>> {
  const { step, rest, obstacle, reply, error } = await tavrek.terminal.reprice(orderId, replacement);
  if (step === "read") {
    const problem = obstacle ?? `your order could not be read again: ${friendlyError(error)}`;
    return { status: "refused", message: `Nothing was repriced — ${endSentence(problem)}` };
  }
  if (obstacle) {
    const message = `Your resting order was cancelled, but ${obstacle}, so no replacement was sent. Nothing is on the book now.`;
    return { status: "refused", message };
  }
  const { status, message } = error === undefined ? outcomeOfReply(reply) : outcomeOfError(error);
  if (step === "cancel") {
    const messages = {
      ok: "Your order filled completely before it could be cancelled, so no replacement was sent.",
      refused: message,
      unknown: `The cancel was not confirmed, so no replacement was sent. ${message}`,
    };
    const detail = status === "refused" ? `Nothing was repriced — the cancel failed: ${message}` : undefined;
    return { status, message: messages[status], detail };
  }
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

/** A marketable order for what is left of a resting one; null when there is no price or nothing left. */
export function draftReplacement(order: WorkingOrder): OrderRequest | null {
  const { conditionId, side, action, bestTouchCents } = order;
  const size = readRemainingSize(order);
  if (isMissing(bestTouchCents) || size === null || size <= 0) return null;
  // At 0¢ a sell would have no limit, and a buy at 100¢ none either.
  const priceCents = clamp(crossToWholeCent(bestTouchCents, action), 1, 99);
  return { conditionId, side, action, priceCents, size, orderType: "FAK", confirmUsd: 0, paper: false };
}
