import { useEffect, useState } from "react";
import type {
  CancelResult,
  OrderPreview,
  OrderRequest,
  PlaceResult,
  WorkingOrder,
} from "#model/engine/terminalOrders";
import { tavrek } from "#ui/bridge";
import { type SpendingFlow, useSpendingFlow } from "#ui/kit/spending/useSpendingFlow";
import { useToast } from "#ui/kit/toasts/useToast";
import { draftReplacement } from "./draftReplacement";

/** `message` goes to the toast, `note` stays at the order. */
interface Outcome extends CancelResult {
  note: string;
}

export interface Reprice {
  /** Null when there is no price to cross to. */
  replacement: OrderRequest | null;
  /** What the user is asked about. */
  asked: OrderRequest | null;
  note: string | null;
  flow: SpendingFlow<OrderPreview, Outcome>;
  ask: () => void;
  leave: () => void;
}

/** Cancels a resting order and sends what is left of it again, at a price that fills now. */
export function useReprice(order: WorkingOrder, onChanged: () => void): Reprice {
  const toast = useToast();
  const replacement = draftReplacement(order);
  const [asked, setAsked] = useState<OrderRequest | null>(null);
  const [note, setNote] = useState<string | null>(null);

  const flow = useSpendingFlow<OrderRequest, OrderPreview, Outcome>({
    request: asked,
    context: order.orderId,
    isReviewedAtSight: true,
    askPreview: async (request) => {
      try {
        return await tavrek.terminal.preview(request);
      } catch (error) {
        setAsked(null);
        setNote("Could not price the replacement, so nothing was cancelled.");
        throw error;
      }
    },
    amountUsd: ({ costUsd }) => costUsd,
    blockers: ({ blockers }) => blockers,
    send: (request, { costUsd }) => replaceOrder(order.orderId, { ...request, confirmUsd: costUsd ?? 0 }),
    onSettled: (outcome) => {
      if (outcome) toast[outcome.ok ? "success" : "error"](outcome.message);
      setNote(outcome?.note ?? null);
      setAsked(null);
      onChanged();
    },
  });

  // A fill or a new best price changes what would be sent, so the question has to be asked again.
  const isOutdated = asked !== null && JSON.stringify(asked) !== JSON.stringify(replacement);
  useEffect(() => {
    if (!isOutdated || flow.isSending) return;
    setAsked(null);
    setNote("The price moved while you were confirming — read the new cost and confirm again.");
  }, [isOutdated, flow.isSending]);

  return {
    replacement,
    asked,
    note,
    flow,
    ask: () => {
      setNote(null);
      setAsked(replacement);
    },
    leave: () => setAsked(null),
  };
}

/** First the cancel, so that never both of them are on the book. */
async function replaceOrder(orderId: string, replacement: OrderRequest): Promise<Outcome> {
  const { ok, message } = await tavrek.terminal.cancel(orderId);
  if (!ok) return { ok, message, note: `Nothing was repriced — the cancel failed: ${message}` };
  const placed: PlaceResult = await tavrek.terminal.place(replacement);
  if (placed.ok) return { ok: true, message: placed.message, note: placed.message };
  // The row leaves with its order, so the toast has to tell it all.
  const refusal = `Your resting order was cancelled but the replacement was refused: ${placed.message} Nothing is on the book now.`;
  return { ok: false, message: refusal, note: refusal };
}
