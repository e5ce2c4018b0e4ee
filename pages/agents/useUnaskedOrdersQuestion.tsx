import type { ReactNode } from "react";
import { agentsFreedBy } from "#model/agents/goLive/agentSelections";
import type { ConfigPatch } from "#model/config/appConfig";
import { useConfirm } from "#ui/kit/dialogs/useConfirm";
import { PracticeNote } from "#ui/shell/practice/PracticeNote";
import { useConfig } from "#ui/shell/store/useConfig";
import { LiveOrderRails } from "./LiveOrderRails";

/**
 * Asks before a change that lets an agent place real orders without approval; any other change may be made at once.
 * Render the second value.
 */
export function useUnaskedOrdersQuestion(): [
  mayChange: (change: ConfigPatch) => Promise<boolean>,
  question: ReactNode,
] {
  const config = useConfig();
  const [ask, question] = useConfirm();

  const mayChange = async (change: ConfigPatch) => {
    const names = agentsFreedBy(config, change).map(({ name }) => name);
    if (names.length === 0) return true;
    return ask({
      title: `Let ${names.length > 1 ? `${names.length} agents` : names[0]} spend real money without asking?`,
      confirmLabel: "Switch on",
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
  return [mayChange, question];
}
