import type { AgentRecord } from "#model/agents/agentRecord";
import type { McpLaunchSpec } from "#model/mcpClients/mcpClientRow";

export interface AgentIdentity extends Pick<AgentRecord, "id" | "name"> {
  /** The data folder of its account. */
  accountFolder: string;
}

/** What a client runs to work as this agent. */
export function agentLaunchSpec({ command, args, env }: McpLaunchSpec, { id }: AgentIdentity): McpLaunchSpec {
  return { command, args: [...args, "--agent", id], env: { ...env } };
}
