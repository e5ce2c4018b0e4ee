/*
 * Turns the agent id that a page sends into the identity that client setup needs: id, name and the
 * app's `userData` folder. It reads the settings at each call, so an agent removed meanwhile is no
 * longer found.
 */
import { app } from "electron";
import { normalizeAgentId } from "#model/agents/agentId";
import { agentsOfConfig } from "#model/agents/normalizeAgentList";
import { failResult } from "#model/results/resultEnvelope";
import type { SettingsStore } from "../hostServices";
import type { AgentIdentity } from "../mcpClients/agentLaunchSpec";

export const unknownAgentResult = failResult("Unknown agent. Refresh the page and try again.");

/** The configured agent that a page names. */
export function findAgent(settings: SettingsStore, value: unknown): AgentIdentity | undefined {
  // The value is untyped, so it is normalized before the comparison; without a match the result is
  // `undefined`.
  const id = normalizeAgentId(value);
  const agent = agentsOfConfig(settings.getState().config).find((agent) => agent.id === id);
  return agent && identifyAgent(agent);
}

export function identifyAgent({ id, name }: Omit<AgentIdentity, "accountFolder">): AgentIdentity {
  return { id, name, accountFolder: app.getPath("userData") };
}
