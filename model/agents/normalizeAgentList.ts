import { type AgentRecord, DEFAULT_AGENT_ID, defaultAgent, MAX_AGENTS } from "./agentRecord";
import { normalizeAgent } from "./normalizeAgent";

/**
 * A valid list from any value, the default agent first. Settings from before there were agents
 * hold no list: their one agent keeps trading in the mode that was set for all.
 */
export function normalizeAgentList(value: unknown, tradeMode?: unknown): AgentRecord[] {
  if (!Array.isArray(value)) return [defaultAgent(tradeMode === "live" ? "live" : "paper")];
  const agents = new Map<string, AgentRecord>();
  for (const entry of value) {
    const agent = normalizeAgent(entry);
    if (agent && !agents.has(agent.id)) agents.set(agent.id, agent);
  }
  const first = agents.get(DEFAULT_AGENT_ID) ?? defaultAgent("paper");
  agents.delete(DEFAULT_AGENT_ID);
  return [first, ...agents.values()].slice(0, MAX_AGENTS);
}

export function agentsOfConfig(config: { mcpAgents?: unknown; mcpTradeMode?: unknown }): AgentRecord[] {
  return normalizeAgentList(config.mcpAgents, config.mcpTradeMode);
}
