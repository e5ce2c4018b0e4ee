import type { AgentRecord } from "#model/agents/agentRecord";
import { agentsFreedBy, agentsFreedByRun } from "#model/agents/goLive/agentSelections";
import type { ConfigPatch } from "#model/config/appConfig";
import { useConfirm } from "#ui/kit/dialogs/useConfirm";
import { PracticeNote } from "#ui/shell/practice/PracticeNote";
import { useConfig } from "#ui/shell/store/useConfig";
import { LiveOrderRails } from "./LiveOrderRails";

/**
 * Asks before a change, or a run of Autopilot, that lets an agent place real orders without approval; anything else
 * may happen at once. Render `question`.
 */
export function useUnaskedOrdersQuestion() {
  const config = useConfig();
  const [ask, question] = useConfirm();

  const mayFree = async (agents: readonly AgentRecord[], confirmLabel: string) => {
    const names = agents.map(({ name }) => name);
    if (names.length === 0) return true;
    return ask({
      title: `Let ${names.length > 1 ? `${names.length} agents` : names[0]} spend real money without asking?`,
      confirmLabel,
      danger: true,
      body: (
        <div className="tavrek-stack">
          <div>
            <p>
              The app is Live and <b className="tavrek-loss">approvals are off</b>, so the orders of{" "}
              {names.join(", ")} are sent without asking you. To be asked, switch on “Ask me before each live
              order” first.
            </p>
            <LiveOrderRails config={config} />
          </div>
          <PracticeNote />
        </div>
      ),
    });
  };
  return {
    mayChange: (change: ConfigPatch) => mayFree(agentsFreedBy(config, change), "Switch on"),
    mayRun: () => mayFree(agentsFreedByRun(config), "Run now"),
    question,
  };
}
