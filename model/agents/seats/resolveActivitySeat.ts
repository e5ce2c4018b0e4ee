import { isValidAgentId } from "../agentId";
import { type AgentRecord, DEFAULT_AGENT_ID, defaultAgent, defaultAgentColor } from "../agentRecord";
import { agentSeat } from "./agentSeat";
import { type ClientTrace, clientSeat } from "./clientSeat";
import { clientKinds, type SeatRecord } from "./seatRecord";

/** A tool call, a forecast or a score, as far as it tells who made it. */
export interface ActivityTrace extends ClientTrace {
  agentId?: string | null;
  agentName?: string | null;
}

/** Stands for an agent that no longer exists. */
const deletedAgentSeat = { name: "Deleted agent", color: "#64748B" } as const;

/** Who acted: an agent of the user where one is named, else the client. Null stands for a list not loaded. */
export function resolveActivitySeat(trace: ActivityTrace, agents: readonly AgentRecord[] | null): SeatRecord {
  const { agentId: id, agentName, model } = trace;
  if (trace.source === "panel" || !isValidAgentId(id)) return clientSeat(trace);
  const agent = agents?.find((known) => known.id === id);

  if (id === DEFAULT_AGENT_ID) {
    const unnamed = defaultAgent().name;
    const name = agent?.name || agentName || unnamed;
    const client = clientSeat(trace);
    // Until the user names it, the built-in agent is only the client that drives it, if that is known.
    if (name === unnamed && client.name !== clientKinds.other.label) return client;
    return agentSeat({ color: defaultAgentColor, ...agent, id, name }, model);
  }
  if (agent) return agentSeat(agent, model);
  if (agentName) return agentSeat({ id, name: agentName }, model);
  return agents ? agentSeat({ id, ...deletedAgentSeat }, model) : clientSeat(trace);
}
