import type { AgentRecord } from "./agentRecord";

/** A new list in which the agent takes the place of the one with its id, or comes last. */
export function upsertAgent(agents: readonly AgentRecord[], agent: AgentRecord): AgentRecord[] {
  const isKnown = agents.some(({ id }) => id === agent.id);
  return isKnown ? agents.map((known) => (known.id === agent.id ? agent : known)) : [...agents, agent];
}
