import { useCallback, useEffect } from "react";
import { agentsOfConfig } from "#model/agents/normalizeAgentList";
import type { AppConfig } from "#model/config/appConfig";
import type { AgentPaperAccount } from "#model/engine/mcp";
import { tavrek } from "#ui/bridge";
import { type ConfigChange, changeConfig } from "#ui/kit/config/changeConfig";
import { useApp } from "#ui/shell/store/useApp";
import { useEngineData } from "#ui/shell/store/useEngineData";

const STATUS_PERIOD_MS = 5_000;
const ACTIVITY_PERIOD_MS = 10_000;
const PAPER_PERIOD_MS = 20_000;
const SCOREBOARD_PERIOD_MS = 30_000;
const ACTIVITY_LIMIT = 100;

/** By agent id; null for an account that could not be read. */
export type PaperAccounts = Record<string, AgentPaperAccount | null>;

/** Changes the configuration and lets the agent server catch up. Rejects when the host refuses the change. */
export type PatchConfig = (change: ConfigChange) => Promise<void>;

/** What the engine reports about the agents, and the way to change their settings. */
export function useAgentsData(config: AppConfig) {
  const refreshState = useApp(({ refresh }) => refresh.state);
  const { accountMode } = config;
  const agentIds = agentsOfConfig(config).map(({ id }) => id);

  const status = useEngineData(() => tavrek.mcp.status(), STATUS_PERIOD_MS, [accountMode]);
  const activity = useEngineData(() => tavrek.mcp.activity(ACTIVITY_LIMIT), ACTIVITY_PERIOD_MS, [
    accountMode,
  ]);
  const board = useEngineData(() => tavrek.ai.scoreboard(), SCOREBOARD_PERIOD_MS, [accountMode]);
  const papers = useEngineData(() => readPaperAccounts(agentIds), PAPER_PERIOD_MS, [
    accountMode,
    agentIds.join(),
  ]);

  const reloadOrders = useCallback(() => {
    status.reload();
    activity.reload();
  }, [status.reload, activity.reload]);
  useEffect(() => tavrek.mcp.onOrder(reloadOrders), [reloadOrders]);

  const patch = useCallback<PatchConfig>(
    async (change) => {
      await changeConfig(change);
      await refreshState();
      await tavrek.mcp.sync().catch(() => undefined);
      status.reload();
    },
    [refreshState, status.reload],
  );

  const reloadAll = () => {
    for (const { reload } of [status, activity, board, papers]) reload();
  };
  return { status, activity, board, papers, patch, reloadOrders, reloadAll };
}

export async function readPaperAccounts(agentIds: readonly string[]): Promise<PaperAccounts> {
  const entries = agentIds.map(async (id) => [id, await tavrek.mcp.paper(id).catch(() => null)] as const);
  return Object.fromEntries(await Promise.all(entries));
}
