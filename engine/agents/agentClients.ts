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

/** Names and models match no real program: the pages would report it as connected, and score its model. */
export const practiceClients = [
  { client: "Practice-Owl (simulated)", version: null, model: "simulated-large" },
  { client: "Practice-Fox (simulated)", version: null, model: "simulated-medium" },
  { client: "Practice-Wren (simulated)", version: null, model: "simulated-small" },
] as const;

const MIN_CLIENTS = 2;

/** One client for each agent that is switched on; a lone agent is driven by two. */
export function listAgentClients(config: AppConfig): AgentClient[] {
  const agents = enabledAgents(config);
  const count = agents.length === 0 ? 0 : Math.max(MIN_CLIENTS, agents.length);
  return Array.from({ length: count }, (_, index) =>
    clientForAgent(agents[index % agents.length] as AgentRecord, index),
  );
}

export function clientForAgent(agent: AgentRecord, index: number): AgentClient {
  const client = practiceClients[index % practiceClients.length] ?? practiceClients[0];
  return { agent, ...client, transport: "mcp" };
}

/** The application's own client, for an agent that works on a schedule. */
export function clientForAutopilot(agent: AgentRecord): AgentClient {
  return { agent, client: "Autopilot (simulated)", version: null, model: "simulated", transport: "app" };
}
