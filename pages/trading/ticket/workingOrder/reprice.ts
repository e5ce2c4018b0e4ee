/*
 * Replaces a resting order by one that crosses the touch. draftReplacement makes the draft from
 * the touch in the list, priceAtTouch brings it to the newest touch and adds its cost, and reprice
 * has the host cancel and send, then words the outcome. The draft's confirmUsd of 0 has to be
 * replaced by the previewed cost before it is sent.
 */
import { readRemainingSize } from "#model/engine/remainingSize";
import type { OrderPreview, OrderRequest, WorkingOrder } from "#model/engine/terminalOrders";
import { endSentence } from "#model/texts/endSentence";
import { dropFloatError } from "#model/values/dropFloatError";
import { tavrek } from "#ui/bridge";
import { formatContracts, isMissing } from "#ui/kit/formatters";
import { type Outcome, outcomeOfError, outcomeOfReply } from "#ui/kit/spending/outcome";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import { crossTouch } from "../crossTouch";

/**
 * Keeps a preview together with the request it belongs to, so that a cost is never shown beside
 * another price.
 */
export interface Offer extends OrderPreview {
  replacement: OrderRequest;
}

/** Prices a replacement at the newest touch, which may have moved since the order was listed. */
export async function priceAtTouch(listed: OrderRequest): Promise<Offer> {
  // This preview is asked for its touch. If a buy was listed at 44 and the ask is now 45.5, the
  // price becomes 46 and the cost has to be asked for again.
  const preview = await tavrek.terminal.preview(listed);
  const touchCents = listed.action === "buy" ? preview.bestAskCents : preview.bestBidCents;
  const replacement = {
    ...listed,
    priceCents: isMissing(touchCents) ? listed.priceCents : crossTouch(touchCents, listed.action),
  };
  // At an unchanged price, or without a touch, the first preview already fits and saves a second
  // call.
  if (replacement.priceCents === listed.priceCents) return { ...preview, replacement };
  return { ...(await tavrek.terminal.preview(replacement)), replacement };
}

/** The row may be long gone when the answer comes, so each message tells the whole story. */
export async function reprice(
  { orderId }: WorkingOrder,
  replacement: OrderRequest,
): Promise<Outcome<string>> {
  // The step says how far the host got, and the branches below follow that order: read, cancel,
  // then the replacement.
  const { step, rest, obstacle, reply, error } = await tavrek.terminal.reprice(orderId, replacement);
  if (step === "read") {
    const problem = obstacle ?? `your order and its price could not be read again: ${friendlyError(error)}`;
    return { status: "refused", message: `Nothing was repriced — ${endSentence(problem)}` };
  }
  // Past the read step an obstacle means that the cancel went through, so the message must say
  // that the book is empty.
  if (obstacle) {
    const message = `Your resting order was cancelled, but ${obstacle}, so no replacement was sent. Nothing is on the book now.`;
    return { status: "refused", message };
  }
  const { status, message } = error === undefined ? outcomeOfReply(reply) : outcomeOfError(error);
  // No replacement has been sent at this step, whatever the status. Here "ok" means that nothing
  // was left to cancel.
  if (step === "cancel") {
    const messages = {
      ok: "Your order filled completely before it could be cancelled, so no replacement was sent.",
      refused: message,
      unknown: `The cancel was not confirmed, so no replacement was sent. ${message}`,
    };
    const detail = status === "refused" ? `Nothing was repriced — the cancel failed: ${message}` : undefined;
    return { status, message: messages[status], detail };
  }
  // What filled between the confirmation and the cancel: 6 confirmed and 5 left makes 1. Plain
  // subtraction can leave a float error, as 0.3 - 0.1 gives 0.19999999999999998.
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
  // An unknown size is told apart from 0, but neither leaves anything to send.
  if (isMissing(bestTouchCents) || size === null || size <= 0) return null;
  const priceCents = crossTouch(bestTouchCents, action);
  return { conditionId, side, action, priceCents, size, orderType: "FAK", confirmUsd: 0, paper: false };
}
