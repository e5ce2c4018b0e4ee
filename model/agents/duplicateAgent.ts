import type { AgentRecord } from "./agentRecord";
import { newAgentId } from "./newAgentId";
import { normalizeAgent } from "./normalizeAgent";

/** A copy to be edited, on paper until the user says otherwise. A long name has no space for " (copy)". */
export function duplicateAgent(
  agent: AgentRecord,
  takenIds: readonly string[],
  now: Date = new Date(),
): AgentRecord {
  const time = now.toISOString();
  const copy = normalizeAgent({
    ...agent,
    id: newAgentId(takenIds),
    name: `${agent.name} (copy)`,
    mode: "paper",
    createdAt: time,
    updatedAt: time,
  });
  if (!copy) throw new Error("could not duplicate");
  return copy;
}
