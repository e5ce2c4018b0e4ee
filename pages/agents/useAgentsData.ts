import { useCallback, useEffect, useRef } from "react";
import { agentsOfConfig } from "#model/agents/normalizeAgentList";
import type { AppConfig } from "#model/config/appConfig";
import type { AgentPaperAccount } from "#model/engine/mcp";
import { tavrek } from "#ui/bridge";
import { type ConfigChange, changeConfig } from "#ui/kit/config/changeConfig";
import { useApp } from "#ui/shell/store/useApp";
import { useEngineData } from "#ui/shell/store/useEngineData";
import { useEngineRunning } from "#ui/shell/store/useEngineRunning";

const STATUS_PERIOD_MS = 5_000;
const ACTIVITY_PERIOD_MS = 10_000;
const PAPER_PERIOD_MS = 20_000;
const SCOREBOARD_PERIOD_MS = 30_000;
/** The newest orders of all agents together. */
export const ACTIVITY_LIMIT = 100;

/** By agent id; null for an account that could not be read. */
export type PaperAccounts = Record<string, AgentPaperAccount | null>;

/** Changes the configuration and lets the agent server catch up. Rejects when the host refuses the change. */
export type PatchConfig = (change: ConfigChange) => Promise<void>;

/** What the engine reports about the agents, and the way to change their settings. */
export function useAgentsData(config: AppConfig) {
  const refreshState = useApp(({ refresh }) => refresh.state);
  const { accountMode } = config;
  const agents = agentsOfConfig(config);
  const agentIds = agents.map(({ id }) => id);

  const status = useEngineData(() => tavrek.mcp.status(), STATUS_PERIOD_MS, [accountMode]);
  const isEngineRunning = useEngineRunning();
  // For a stopped engine the host answers with empty lists, as if no agent had ever ordered.
  const readActivity = async () => (isEngineRunning ? tavrek.mcp.activity(ACTIVITY_LIMIT) : null);
  const activity = useEngineData(readActivity, ACTIVITY_PERIOD_MS, [accountMode]);
  const board = useEngineData(() => tavrek.ai.scoreboard(), SCOREBOARD_PERIOD_MS, [accountMode]);
  const papers = useEngineData(() => readPaperAccounts(agentIds), PAPER_PERIOD_MS, [
    accountMode,
    agentIds.join(),
  ]);

  const reloadOrders = useCallback(() => {
    status.invalidate();
    activity.invalidate();
  }, [status.invalidate, activity.invalidate]);
  useEffect(() => tavrek.mcp.onOrder(reloadOrders), [reloadOrders]);

  // The go-live panel and the top bar change these too, and the cards' badges follow the status.
  const modes = [config.mcpTradeMode, ...agents.map(({ mode }) => mode)].join();
  const lastModes = useRef(modes);
  useEffect(() => {
    if (modes !== lastModes.current) status.invalidate();
    lastModes.current = modes;
  }, [modes, status.invalidate]);

  const patch = useCallback<PatchConfig>(
    async (change) => {
      await changeConfig(change);
      await refreshState();
      // The change is stored by now: no dialog waits for an engine that hangs.
      tavrek.mcp.sync().then(status.invalidate, status.invalidate);
    },
    [refreshState, status.invalidate],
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
