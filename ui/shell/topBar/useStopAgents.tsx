import { type ReactNode, useState } from "react";
import { agentsPaperPatch } from "#model/agents/goLive/tradingModes";
import { changeConfig } from "#ui/kit/config/changeConfig";
import { ConfirmDialog } from "#ui/kit/dialogs/ConfirmDialog";
import { useAction } from "#ui/kit/useAction";
import { useApp } from "../store/useApp";
import { useChangeAnnouncement } from "../store/useChangeAnnouncement";
import { summarizeTrading } from "./tradingSummary";

export interface StopAgents {
  /** Asks the user, then puts every agent back on paper. */
  ask: () => void;
  isStopping: boolean;
  /** To be rendered by whoever asks. */
  dialog: ReactNode;
}

export function useStopAgents(): StopAgents {
  const config = useApp(({ config }) => config);
  const announce = useChangeAnnouncement();
  const [isAsking, setIsAsking] = useState(false);
  const { isBusy: isStopping, run } = useAction();

  const stop = () =>
    run(
      async () => {
        await changeConfig(agentsPaperPatch);
        announce("AI agents are back on paper: no more real-money orders from them.");
        setIsAsking(false);
      },
      { errorPrefix: "Could not stop the agents: " },
    );

  const names = summarizeTrading(config).liveAgentNames.join(", ") || "any agent";
  const autopilot = config?.autopilotEnabled ? ", Autopilot included" : "";
  const dialog = (
    <ConfirmDialog
      open={isAsking}
      danger
      title="Stop your AI agents trading real money?"
      body={
        <>
          <p>
            Puts every AI agent back on paper{autopilot}: no more real-money orders from {names}.
          </p>
          <p>
            The app stays Live for you and the engines. Positions the agents opened and any orders still
            resting stay as they are — the stops already set on them still fire. Go live for agents again on
            the AI Agents page.
          </p>
        </>
      }
      confirmLabel={isStopping ? "Stopping…" : "Stop agents"}
      onConfirm={stop}
      onClose={() => setIsAsking(false)}
    />
  );
  return { ask: () => setIsAsking(true), isStopping, dialog };
}
