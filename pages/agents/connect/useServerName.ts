import { DEFAULT_AGENT_ID } from "#model/agents/agentRecord";
import { tavrek } from "#ui/bridge";
import { usePolledData } from "#ui/kit/polling/usePolledData";

export const DEFAULT_SERVER_NAME = "tavrek-wendrel";

/** How AI clients call the built-in agent's server. Each account has its own: by another's name they trade for that one. */
export function useServerName(): string {
  const { data: rows } = usePolledData(() => tavrek.mcp.clients(DEFAULT_AGENT_ID), 0);
  return rows?.[0]?.serverName ?? DEFAULT_SERVER_NAME;
}
