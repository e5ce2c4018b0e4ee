/*
 * Turns an untyped order update into an event for the activity bus, where everything but the
 * message has a fallback.
 */
import { classifyAgentOrderOutcome } from "#model/agents/agentOrderTexts";
import { isRecord } from "#model/values/isRecord";
import type { AgentMessageEvent } from "./activityEvents";

const modes: readonly AgentMessageEvent["mode"][] = ["paper", "live", "action", "off"];

/** An agent's order update as an activity event; null when it has no message. */
export function agentOrderEvent(update: unknown): AgentMessageEvent | null {
  if (!isRecord(update) || typeof update.message !== "string") return null;
  // An unlisted mode such as "loud" becomes "action", and an approvalId of 7.9 becomes 7, while
  // one that isn't a finite number becomes null.
  return {
    kind: "agent",
    mode: modes.find((mode) => mode === update.mode) ?? "action",
    message: update.message,
    approvalId: Number.isFinite(update.approvalId) ? Math.trunc(update.approvalId as number) : null,
    decision: null,
    isRefused: classifyAgentOrderOutcome(update) === "refused",
  };
}
