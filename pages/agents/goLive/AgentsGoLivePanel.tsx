/*
 * Runs the dialog that takes agents from paper to real money in three phases: a checklist, a last
 * look and a closing state. The user's choices stay in useAgentsGoLive, which turns them into a
 * patch; pressing the last button writes that patch, and success moves the panel to the closing
 * phase. The config shown is a held copy of the stored one, frozen while an action runs. A failed
 * write leaves the phase as it was, so the user can try again.
 */
import { useState } from "react";
import { agentsWithLiveIds } from "#model/agents/goLive/agentsGoLivePatch";
import { agentsTradingLive } from "#model/agents/goLive/tradingModes";
import type { ConfigPatch } from "#model/config/appConfig";
import type { AgentScoreboard } from "#model/engine/ai";
import { changeConfig } from "#ui/kit/config/changeConfig";
import { Modal } from "#ui/kit/dialogs/Modal";
import { useAction } from "#ui/kit/useAction";
import { useActingConfig } from "#ui/shell/ai/useActingConfig";
import { useAgentsToPaper } from "#ui/shell/ai/useAgentsToPaper";
import type { PageId } from "#ui/shell/pages/pageIds";
import { useApp } from "#ui/shell/store/useApp";
import { useChangeAnnouncement } from "#ui/shell/store/useChangeAnnouncement";
import { GoLiveChecklist } from "./GoLiveChecklist";
import { GoLiveConfirm } from "./GoLiveConfirm";
import { GoLiveDone } from "./GoLiveDone";
import { useAgentsGoLive } from "./useAgentsGoLive";

export interface AgentsGoLivePanelProps {
  scoreboard: AgentScoreboard | null;
  /** Orders that wait for the user. */
  waitingCount: number;
  onClose: () => void;
  onNav?: (page: PageId) => void;
}

type Phase = "checklist" | "confirm" | "done";

const phaseWidths: Record<Phase, number> = { checklist: 1040, confirm: 840, done: 576 };

/** Leads agents to real money. Nothing is written before its last button. */
export function AgentsGoLivePanel({ scoreboard, waitingCount, onClose, onNav }: AgentsGoLivePanelProps) {
  const refresh = useApp(({ refresh }) => refresh);
  const authOk = useApp(({ backend }) => backend.authOk);
  const announce = useChangeAnnouncement();
  const putOnPaper = useAgentsToPaper();
  const { isBusy, run } = useAction();
  // A change is stored before the engine has answered: until then the panel shows what the user agreed to.
  const storedConfig = useActingConfig();
  const [config, setConfig] = useState(storedConfig);
  // Set during render, so React renders again at once with the new copy; the comparison ends the
  // loop as soon as both are the same. While busy the copy stays behind on purpose, or the last
  // look would change under the user's click.
  if (!isBusy && config !== storedConfig) setConfig(storedConfig);
  const goLive = useAgentsGoLive(config, scoreboard);
  // Read on the first render only. A panel opened while agents already trade live starts at the
  // closing state; later config changes don't move it there.
  const [phase, setPhase] = useState<Phase>(agentsTradingLive(config) ? "done" : "checklist");
  const [applied, setApplied] = useState<ConfigPatch | null>(null);
  const { patch, choices } = goLive;
  // Without a patch there is nothing left to confirm. Resetting the phase, and not merely hiding
  // the view, means that a patch which appears later needs a new review.
  if (phase === "confirm" && !patch) setPhase("checklist");

  const apply = async (reviewed: ConfigPatch) => {
    // The agent list is rebuilt from the newest config, so an agent added since the review is
    // kept, and only the picked ids go live. If this write fails, nothing below it runs.
    await changeConfig((newest) => ({
      ...reviewed,
      mcpAgents: agentsWithLiveIds(newest, choices.liveAgentIds),
    }));
    // Needed only when the account mode is part of the patch. It isn't awaited, so a slow refresh
    // doesn't hold back the closing state.
    if (reviewed.accountMode)
      void Promise.all([refresh.credentials(), refresh.account(), refresh.positions()]);
    announce("Agents are LIVE: their orders now spend your real USDC.", "warn");
    // Kept for the closing view, which can then tell what this run changed. It stays null when the
    // panel was opened with agents already live.
    setApplied(reviewed);
    setPhase("done");
  };

  const backToPaper = async () => {
    await putOnPaper("Agents are back on paper. The account mode was left as it is.");
    onClose();
  };

  const openWallet = () => {
    onClose();
    onNav?.("api");
  };

  return (
    <Modal open label="Go live" maxWidth={phaseWidths[phase]} onClose={onClose}>
      {phase === "checklist" && (
        <GoLiveChecklist
          goLive={goLive}
          scoreboard={scoreboard}
          onOpenWallet={openWallet}
          onReview={() => setPhase("confirm")}
          onClose={onClose}
        />
      )}
      {phase === "confirm" && patch && (
        <GoLiveConfirm
          config={config}
          goLive={goLive}
          patch={patch}
          isApplying={isBusy}
          onBack={() => setPhase("checklist")}
          onApply={() => run(() => apply(patch), { errorPrefix: "Go live failed: " })}
          onClose={onClose}
        />
      )}
      {phase === "done" && (
        <GoLiveDone
          config={config}
          applied={applied}
          authOk={authOk}
          waitingCount={waitingCount}
          isBusy={isBusy}
          onBackToPaper={() => run(backToPaper)}
          onClose={onClose}
        />
      )}
    </Modal>
  );
}
