import type { AgentActivityLog, AgentOrderRecord, McpStatus } from "#model/engine/mcp";
import { tavrek } from "#ui/bridge";
import { useInFlight, usePendingRequests } from "#ui/kit/spending/inFlight";
import { type Outcome, outcomeOfReply } from "#ui/kit/spending/outcome";
import { useToast } from "#ui/kit/toasts/useToast";
import { publishActivity } from "#ui/shell/activity/publishActivity";
import { Store, useStore } from "#ui/state/store";

const KEY_PREFIX = "approval:";

/** What is on its way while a decision is pending. */
export const decisionSummaries = {
  approve: "Approving an agent's order.",
  reject: "Rejecting an agent's order.",
};

/** Orders that the engine has confirmed as decided. A poll that was already on its way may still list them. */
const decidedKeys = new Store<ReadonlySet<string>>(new Set());

/** The orders that wait for the user, as far as the engine has said. The status knows best, also when its list is empty. */
export function useWaitingOrders(
  status: McpStatus | null,
  activity: AgentActivityLog | null,
): AgentOrderRecord[] {
  const decided = useStore(decidedKeys);
  const orders = status?.pendingApprovals ?? activity?.pending ?? [];
  return orders.filter((order) => !decided.has(approvalKey(order)));
}

/** Ids start again when the engine's records are deleted, so the time is part of an order's identity. */
export function approvalKey({ id, at }: AgentOrderRecord): string {
  return `${KEY_PREFIX}${id}@${at}`;
}

export function useDecision(order: AgentOrderRecord, onSettled: () => void) {
  const toast = useToast();
  const key = approvalKey(order);
  const { pending, send } = useInFlight(key, { onSettled });
  const isAnyPending = usePendingRequests(KEY_PREFIX).length > 0;

  const request = async (approve: boolean): Promise<Outcome> => {
    const outcome = outcomeOfReply(await tavrek.mcp.decide(order.id, approve));
    const { status, message } = outcome;
    if (status === "ok") {
      const decision = approve ? "approved" : "rejected";
      publishActivity({ kind: "agent", mode: "live", message, approvalId: order.id, decision });
      decidedKeys.set(new Set(decidedKeys.getSnapshot()).add(key));
      // The row leaves with this, before it could take the outcome.
      onSettled();
      // What an approved order has come to, the engine announces to every page.
      return approve ? { status, message: "" } : outcome;
    }
    if (status === "unknown") return outcome;
    publishActivity({ kind: "agent", mode: "action", message, approvalId: null, decision: null });
    toast.warn(message);
    return { status, message: "" };
  };

  const decideApproval = (approve: boolean) =>
    send(decisionSummaries[approve ? "approve" : "reject"], () => request(approve));
  return { pending, isAnyPending, decideApproval };
}
