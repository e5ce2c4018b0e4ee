import type { ToolCallEvent } from "#model/engine/events";
import type { Complete } from "#model/engine/maybe";
import type { AgentClient } from "./agentClients";

/** An event that names who called; what was called, and how it went, is still to be filled in. */
export function startToolCall({ agent, client, model, transport }: AgentClient): Complete<ToolCallEvent> {
  return {
    kind: "call",
    client,
    transport,
    model,
    tool: null,
    outcome: "ok",
    reason: null,
    summary: "",
    conditionId: null,
    title: null,
    fairCents: null,
    edgeCents: null,
    midCents: null,
    side: null,
    mode: null,
    durationMs: null,
    suppressed: 0,
    agentId: agent.id,
    agentName: agent.name,
  };
}
