import { useCallback, useEffect } from "react";
import { agentsOfConfig } from "#model/agents/normalizeAgentList";
import type { AgentPaperAccount } from "#model/engine/mcp";
import { tavrek } from "#ui/bridge";
import { type ConfigChange, changeConfig } from "#ui/kit/config/changeConfig";
import { useOnChange } from "#ui/kit/useOnChange";
import { useApp } from "#ui/shell/store/useApp";
import { useConfig } from "#ui/shell/store/useConfig";
import { useEngineData } from "#ui/shell/store/useEngineData";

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
export function useAgentsData() {
  const refreshState = useApp(({ refresh }) => refresh.state);
  const config = useConfig();
  const agents = agentsOfConfig(config);

  const status = useEngineData(["agentServer"], () => tavrek.mcp.status(), { everyMs: STATUS_PERIOD_MS });
  const activity = useEngineData(["agentActivity"], () => tavrek.mcp.activity(ACTIVITY_LIMIT), {
    everyMs: ACTIVITY_PERIOD_MS,
  });
  const board = useEngineData(["agentScoreboard"], () => tavrek.ai.scoreboard(), {
    everyMs: SCOREBOARD_PERIOD_MS,
  });
  // Not a question for each list of agents: the others' accounts stay when one is added or deleted.
  const readPapers = () => readPaperAccounts(agents.map(({ id }) => id));
  const papers = useEngineData(["agentPapers"], readPapers, { everyMs: PAPER_PERIOD_MS });

  const reloadOrders = useCallback(() => {
    status.invalidate();
    activity.invalidate();
  }, [status.invalidate, activity.invalidate]);
  useEffect(() => tavrek.mcp.onOrder(reloadOrders), [reloadOrders]);

  // The go-live panel and the top bar change these too, and the cards' badges and figures follow.
  const modes = [config.mcpTradeMode, ...agents.map(({ id, mode }) => `${id} ${mode}`)].join();
  useOnChange(modes, () => Promise.all([status.invalidate(), papers.invalidate()]));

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
  return {
    status,
    activity,
    board,
    papers,
    /** Since when the records may be outdated. The longer the period, the older they are. */
    asOf: board.asOf ?? papers.asOf ?? activity.asOf,
    patch,
    reloadOrders,
    reloadAll,
  };
}

/** Fails when no account can be read. */
export async function readPaperAccounts(agentIds: readonly string[]): Promise<PaperAccounts> {
  const entries = await Promise.all(
    agentIds.map(async (id) => [id, await tavrek.mcp.paper(id).catch(() => null)] as const),
  );
  if (entries.every(([, account]) => account === null)) throw new Error("No paper account could be read.");
  return Object.fromEntries(entries);
}
