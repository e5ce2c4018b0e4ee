import { agentOrderMessage } from "#model/agents/agentOrderTexts";
import type { AgentOrderUpdate } from "#model/engine/events";
import { tavrek } from "#ui/bridge";
import type { ToastApi } from "#ui/kit/toasts/useToast";
import { agentOrderEvent } from "../activity/agentOrderEvent";
import { agentOrderToast } from "../activity/agentOrderToast";
import { normalizeAgentCall } from "../activity/normalizeAgentCall";
import { publishActivity } from "../activity/publishActivity";

/** Passes on what AI agents do, and tells the user of their orders, until the returned function is called. */
export function followAgents(toast: ToastApi): () => void {
  const hearOrder = (update: AgentOrderUpdate) => {
    publishActivity(() => {
      const message = agentOrderMessage(update);
      return agentOrderEvent(message ? { ...update, message } : update);
    });
    const notice = agentOrderToast(update);
    if (notice) toast.push(notice.text, notice.kind, notice.durationMs);
  };
  // An older host may not have them.
  const endings = [
    tavrek.mcp?.onOrder?.(hearOrder),
    tavrek.mcp?.onToolCall?.((call) => publishActivity(() => normalizeAgentCall(call))),
  ];
  return () => {
    for (const end of endings) end?.();
  };
}
