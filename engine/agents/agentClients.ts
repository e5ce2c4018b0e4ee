import type { AgentRecord } from "#model/agents/agentRecord";
import { enabledAgents } from "#model/agents/goLive/agentSelections";
import type { AppConfig } from "#model/config/appConfig";

/** An AI program that works as one of the user's agents. */
export interface AgentClient {
  agent: AgentRecord;
  client: string;
  version: string | null;
  model: string;
  transport: string;
}

/** The practice world's own stand-ins for the AI programs that people connect. */
export const practiceClients = [
  { client: "Claude Code (practice)", version: "2.1", model: "claude-opus-5" },
  { client: "Cursor (practice)", version: "1.7", model: "gpt-5" },
  { client: "Codex (practice)", version: "0.9", model: "gpt-5-mini" },
] as const;

const LEAST_CLIENTS = 2;

/** One client for each agent that is switched on; a lone agent is driven by two. */
export function listAgentClients(config: AppConfig): AgentClient[] {
  const agents = enabledAgents(config);
  const count = agents.length === 0 ? 0 : Math.max(LEAST_CLIENTS, agents.length);
  return Array.from({ length: count }, (_, index) =>
    driveAgent(agents[index % agents.length] as AgentRecord, index),
  );
}

export function driveAgent(agent: AgentRecord, index: number): AgentClient {
  const client = practiceClients[index % practiceClients.length] ?? practiceClients[0];
  return { agent, ...client, transport: "mcp" };
}

/** The application's own client, for an agent that works on a schedule. */
export function driveAutopilot(agent: AgentRecord, model: string): AgentClient {
  return { agent, client: `Autopilot (${model})`, version: null, model, transport: "app" };
}
