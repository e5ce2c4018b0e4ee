import type { AgentRecord } from "#model/agents/agentRecord";
import type { McpLaunchSpec } from "#model/mcpClients/mcpClientRow";

export type AgentIdentity = Pick<AgentRecord, "id" | "name">;

/** What a client runs to work as this agent. */
export function agentLaunchSpec({ command, args, env }: McpLaunchSpec, { id }: AgentIdentity): McpLaunchSpec {
  return { command, args: [...args, "--agent", id], env: { ...env } };
}
