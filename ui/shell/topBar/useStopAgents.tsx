/*
 * Asks for confirmation and then puts the AI agents back on paper. `ask` only opens the dialog;
 * the change starts when the user confirms. The caller must render the returned `dialog`, or `ask`
 * has no visible effect.
 */
import { type ReactNode, useState } from "react";
import { ConfirmDialog } from "#ui/kit/dialogs/ConfirmDialog";
import { useAction } from "#ui/kit/useAction";
import { useAgentsToPaper } from "../ai/useAgentsToPaper";
import { useApp } from "../store/useApp";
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
  const putOnPaper = useAgentsToPaper();
  const [isAsking, setIsAsking] = useState(false);
  const { isBusy: isStopping, run } = useAction();

  // The dialog closes only after `putOnPaper` has resolved. If it rejects, the closing line is
  // skipped, the error is shown with the prefix, and the question stays open for another try.
  const stop = () =>
    run(
      async () => {
        await putOnPaper();
        setIsAsking(false);
      },
      { errorPrefix: "Could not stop the agents: " },
    );

  // An empty list joins to an empty string, so the sentence falls back to "from any agent".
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
