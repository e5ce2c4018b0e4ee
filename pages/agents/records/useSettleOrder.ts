import { useCallback } from "react";
import { tavrek } from "#ui/bridge";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import { useToast } from "#ui/kit/toasts/useToast";

/** Has the engine find out what became of a live order, and reports its answer. Never rejects. */
export function useSettleOrder(reloadOrders: () => void): (orderId: number) => Promise<void> {
  const toast = useToast();
  return useCallback(
    async (orderId) => {
      try {
        const { ok, message } = await tavrek.mcp.settleUnknown(orderId);
        if (ok === true) toast.success(message || `Order #${orderId} is settled.`);
        else toast.warn(message || `Order #${orderId} could not be settled.`);
      } catch (error) {
        toast.error(friendlyError(error));
      }
      reloadOrders();
    },
    [toast, reloadOrders],
  );
}
