import type { OrderPreview, OrderRequest, PlaceResult } from "#model/engine/terminalOrders";
import { tavrek } from "#ui/bridge";
import { type SpendingFlow, useSpendingFlow } from "#ui/kit/spending/useSpendingFlow";
import { useToast } from "#ui/kit/toasts/useToast";

/** Keeps typing from asking for a preview at every key. */
const QUIET_MS = 250;

export type TicketFlow = SpendingFlow<OrderPreview, PlaceResult>;

export function useTicketOrder(
  order: OrderRequest | null,
  context: string,
  onSettled: (result: PlaceResult | null, order: OrderRequest) => void,
): TicketFlow {
  const toast = useToast();
  return useSpendingFlow<OrderRequest, OrderPreview, PlaceResult>({
    request: order,
    context,
    quietMs: QUIET_MS,
    askPreview: (order) => tavrek.terminal.preview(order),
    amountUsd: ({ costUsd }) => costUsd,
    blockers: ({ blockers }) => blockers,
    send: (order, { costUsd }) => {
      const confirmed = { ...order, confirmUsd: costUsd ?? 0 };
      return order.paper ? tavrek.terminal.paperPlace(confirmed) : tavrek.terminal.place(confirmed);
    },
    onSettled: (result, order) => {
      if (result) toast[result.ok ? "success" : "error"](result.message);
      onSettled(result, order);
    },
  });
}
