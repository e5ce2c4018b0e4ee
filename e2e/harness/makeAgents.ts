import { type AgentRecord, defaultAgent } from "#model/agents/agentRecord";
import type { ToolCallEvent } from "#model/engine/events";

/** The built-in agent, and then "agent1" with the name "Agent 1", and so on. */
export function makeAgents(count: number): AgentRecord[] {
  return Array.from({ length: count }, (_, index) =>
    index === 0 ? defaultAgent() : { ...defaultAgent(), id: `agent${index}`, name: `Agent ${index}` },
  );
}

export function makeToolCall(fields: Partial<ToolCallEvent>): ToolCallEvent {
  return { kind: "call", client: "Heron", tool: "get_market", outcome: "ok", ...fields } as ToolCallEvent;
}
