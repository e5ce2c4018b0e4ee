import type { AgentRecord } from "#model/agents/agentRecord";
import { agentsFreedBy, agentsFreedByRun } from "#model/agents/goLive/agentSelections";
import type { AppConfig, ConfigPatch } from "#model/config/appConfig";
import { useConfirm } from "#ui/kit/dialogs/useConfirm";
import { useAppSource } from "#ui/shell/store/useApp";
import { LiveOrderRails } from "./LiveOrderRails";

/**
 * Asks before a change, or a run of Autopilot, that lets an agent place real orders without approval; anything else
 * may happen at once. Render `question`.
 */
export function useUnaskedOrdersQuestion() {
  const app = useAppSource();
  const [ask, question] = useConfirm();

  const mayFree = async (listAgents: (config: AppConfig) => AgentRecord[], confirmLabel: string) => {
    const agreedIds = new Set<string>();
    // While the question is open, another window may choose other agents.
    for (;;) {
      const { config } = app.getSnapshot();
      const agents = config ? listAgents(config) : [];
      if (!config || agents.every(({ id }) => agreedIds.has(id))) return true;
      if (!(await ask({ ...describeQuestion(agents), confirmLabel }))) return false;
      for (const { id } of agents) agreedIds.add(id);
    }
  };
  return {
    mayChange: (change: ConfigPatch) => mayFree((config) => agentsFreedBy(config, change), "Switch on"),
    mayRun: () => mayFree(agentsFreedByRun, "Run now"),
    question,
  };
}

function describeQuestion(agents: readonly AgentRecord[]) {
  const names = agents.map(({ name }) => name);
  return {
    title: `Let ${names.length > 1 ? `${names.length} agents` : names[0]} spend real money without asking?`,
    danger: true,
    body: (
      <>
        <p>
          The app is Live and <b className="tavrek-loss">approvals are off</b>, so the orders of{" "}
          {names.join(", ")} are sent without asking you. To be asked, switch on “Ask me before each live
          order” first.
        </p>
        <LiveOrderRails />
      </>
    ),
  };
}
