import type { AgentRecord } from "./agentRecord";

/** The agents of the old list that the new one lacks. Both lists are normalised. */
export function removedAgentIds(before: AgentRecord[], after: AgentRecord[]): string[] {
  const left = new Set(after.map(({ id }) => id));
  return before.map(({ id }) => id).filter((id) => !left.has(id));
}
