import {
  type AgentOrderOutcome,
  agentOrderMessage,
  classifyAgentOrderOutcome,
  isLiveAgentOrderUpdate,
} from "#model/agents/agentOrderTexts";
import { isRecord } from "#model/values/isRecord";
import type { ToastKind } from "#ui/kit/toasts/useToast";

export interface ToastDescription {
  text: string;
  kind: ToastKind;
  durationMs: number;
  topic?: string;
}

const SHORT_MS = 8000;
/** For what the user has to act on. */
const LONG_MS = 15_000;

const liveOrderHeads: Record<AgentOrderOutcome, string> = {
  refused: "AI agent LIVE order refused",
  unknown: "AI agent LIVE order — outcome UNKNOWN, check Polymarket",
  filled: "AI agent LIVE order filled",
  sent: "AI agent",
};

export const APPROVAL_TOAST_TOPIC = "approval";

/** Messages about real trading, whatever the mode of their update. */
const liveWords = /\bLIVE\b|ENABLED/;

/** The toast for an agent's order update; null when it has no message. */
export function agentOrderToast(update: unknown): ToastDescription | null {
  const text = agentOrderMessage(update);
  if (!text || !isRecord(update)) return null;
  if (typeof update.approvalId === "number") {
    return {
      text: `AI agent wants a LIVE order — ${text} Approve or reject it on AI Agents.`,
      kind: "warn",
      durationMs: LONG_MS,
      topic: APPROVAL_TOAST_TOPIC,
    };
  }
  if (isLiveAgentOrderUpdate(update)) {
    const outcome = classifyAgentOrderOutcome(update);
    return {
      text: `${liveOrderHeads[outcome]} — ${text}`,
      kind: "warn",
      durationMs: outcome === "unknown" ? LONG_MS : SHORT_MS,
    };
  }
  return { text: `AI agent — ${text}`, kind: liveWords.test(text) ? "warn" : "info", durationMs: SHORT_MS };
}
