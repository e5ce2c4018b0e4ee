import type { AgentRecord } from "../../model/agents/agentRecord";
import { DEFAULT_AGENT_ID } from "../../model/agents/agentRecord";
import type { McpLaunchSpec } from "../../model/mcpClients/mcpClientRow";

export type AgentIdentity = Pick<AgentRecord, "id" | "name">;

const PRODUCT_NAME = "tavrek-wendrel";
const SLUG_MAX = 20;

/** The key of an agent's entry in every client; a renamed agent gets another one. */
export function mcpServerName({ id, name }: AgentIdentity): string {
  if (id === DEFAULT_AGENT_ID) return PRODUCT_NAME;
  const slug = trimDashes(trimDashes(name.toLowerCase().replace(/[^a-z0-9]+/g, "-")).slice(0, SLUG_MAX));
  return slug ? `${PRODUCT_NAME}-${slug}-${id.slice(0, 6)}` : `${PRODUCT_NAME}-${id}`;
}

/** What a client runs to work as this agent. */
export function agentLaunchSpec({ command, args, env }: McpLaunchSpec, { id }: AgentIdentity): McpLaunchSpec {
  return { command, args: [...args, "--agent", id], env: { ...env } };
}

function trimDashes(text: string): string {
  return text.replace(/^-+|-+$/g, "");
}
