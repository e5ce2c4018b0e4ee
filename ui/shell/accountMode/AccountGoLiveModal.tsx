/*
 * Renders the dialog that takes the app from Paper to Live. The acting config, saved credentials,
 * trading region, count of armed stops, last wallet test and tick all flow into one checklist,
 * whose steps fill the body and whose readiness unlocks the final button. Testing the wallet or
 * ticking the box changes local state, so the checklist is worked out again on the next render.
 * The final button writes the mode to the config first, and the announcement and the closing of
 * the dialog follow only if that write succeeds.
 */
import { X } from "lucide-react";
import { type ReactNode, useState } from "react";
import { liveAgents } from "#model/agents/goLive/agentSelections";
import { armedEngines, listArmedLines } from "#model/agents/goLive/armedEngines";
import { accountLivePatch } from "#model/config/accountMode";
import { GlassButton } from "#ui/glass/GlassButton";
import { ChecklistStep } from "#ui/kit/ChecklistStep";
import { changeConfig } from "#ui/kit/config/changeConfig";
import { Modal } from "#ui/kit/dialogs/Modal";
import { Acknowledgement } from "#ui/kit/fields/Acknowledgement";
import { IconButton } from "#ui/kit/IconButton";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { useAction } from "#ui/kit/useAction";
import { useActingConfig } from "../ai/useActingConfig";
import type { PageId } from "../pages/pageIds";
import { PracticeNote } from "../practice/PracticeNote";
import { useApp } from "../store/useApp";
import { useChangeAnnouncement } from "../store/useChangeAnnouncement";
import { accountGoLiveChecklist } from "./accountGoLiveChecklist";
import { useArmedStopCount } from "./useArmedInstructions";
import { useSavedCredentials } from "./useSavedCredentials";
import { useWalletCheck, type WalletTest } from "./useWalletCheck";
import "./accountGoLiveModal.css";

export interface AccountGoLiveModalProps {
  onClose: () => void;
  onNav?: (page: PageId) => void;
}

/** Leads the whole application from Paper to real money. */
export function AccountGoLiveModal({ onClose, onNav }: AccountGoLiveModalProps) {
  const config = useActingConfig();
  const creds = useSavedCredentials();
  const region = useApp(({ account }) => account?.tradingRegion);
  // Held here rather than in the button, because the result feeds the checklist while the button
  // only starts the test.
  const walletTest = useWalletCheck();
  // Starts unticked each time the dialog is mounted, so an earlier confirmation doesn't carry over
  // to a new visit.
  const [ack, setAck] = useState(false);
  const { goLive, isApplying } = useGoLive(onClose);

  const armed = armedEngines(config);
  // Null means the stops could not be counted, which differs from 0: the checklist then shows a
  // warning instead of saying that nothing is armed.
  const armedStops = useArmedStopCount();
  const armedLines = listArmedLines(armed, armedStops);
  // Only a step in state "block" is listed in the footer as needing the user; a "warn" step
  // informs without holding up the switch. With an untested wallet and an empty box, the footer
  // reads "Polymarket wallet, Real money still needs you."
  const { steps, ready } = accountGoLiveChecklist({
    creds,
    verify: walletTest.check,
    armed,
    armedStops,
    ack,
    region,
  });
  // Closes the dialog before navigating, so it doesn't stay open over the new page. Without onNav
  // it just closes.
  const leaveFor = (page: PageId) => {
    onClose();
    onNav?.(page);
  };

  // Keyed by the step ids that the checklist gives out. A key that matches no id is never
  // rendered, so an id must be changed in both places. When nothing is armed, the engines entry is
  // false, which React renders as nothing.
  const controls: Record<string, ReactNode> = {
    keys: <WalletStepButton walletTest={walletTest} onConnect={() => leaveFor("api")} />,
    engines: armedLines.length > 0 && (
      <ul className="tavrek-armed">
        {armedLines.map((line) => (
          <li key={line}>{line}</li>
        ))}
      </ul>
    ),
    ack: (
      <Acknowledgement checked={ack} onChange={setAck}>
        I understand that in Live every order — mine, the engines', my agents' — spends the real USDC in my
        wallet, and that past paper results promise nothing.
      </Acknowledgement>
    ),
  };

  return (
    <Modal open label="Go live — trade real money" onClose={onClose}>
      <header className="tavrek-dialog-head">
        <h2>Go live — trade real money</h2>
        <IconButton icon={X} label="Close" onClick={onClose} />
      </header>
      <p className="tavrek-dialog-text">
        Switches the whole app from Paper to your real Polymarket wallet. Nothing changes until the last
        button, and Paper is one click away afterwards.
      </p>
      <div className="tavrek-golive-steps">
        <PracticeNote />
        {steps.map((step, index) => (
          <ChecklistStep key={step.id} number={index + 1} step={step}>
            {controls[step.id]}
          </ChecklistStep>
        ))}
        {liveAgents(config).length === 0 && (
          <NoticeBox tone="warn">
            Your AI agents stay on paper — go live for them on the AI Agents page.{" "}
            {onNav && (
              <button type="button" className="tavrek-link" onClick={() => leaveFor("agents")}>
                Open AI Agents
              </button>
            )}
          </NoticeBox>
        )}
      </div>
      <footer className="tavrek-actions">
        {!ready && (
          <p className="tavrek-hint">
            {steps
              .filter(({ state }) => state === "block")
              .map(({ title }) => title)
              .join(", ")}{" "}
            still needs you.
          </p>
        )}
        <GlassButton disabled={isApplying} onClick={onClose}>
          Stay on Paper
        </GlassButton>
        <GlassButton variant="danger" disabled={!ready || isApplying} isBusy={isApplying} onClick={goLive}>
          Switch to Live
        </GlassButton>
      </footer>
    </Modal>
  );
}

interface WalletStepButtonProps {
  walletTest: WalletTest;
  onConnect: () => void;
}

/** The next thing to do about the wallet: test it, or connect one first. */
function WalletStepButton({ walletTest, onConnect }: WalletStepButtonProps) {
  const creds = useSavedCredentials();
  // While the credentials are unknown, neither button is offered: asking to connect a wallet could
  // be wrong if one is already saved.
  if (!creds) return null;
  // Only the mainnet key counts, since Live trades with real money; a key saved for another
  // network still leads to the connect button.
  if (!creds.mainnet?.hasWalletKey) {
    return (
      <GlassButton isSmall onClick={onConnect}>
        Connect a wallet
      </GlassButton>
    );
  }
  return (
    <GlassButton
      isSmall
      disabled={walletTest.isTesting}
      isBusy={walletTest.isTesting}
      onClick={walletTest.test}
    >
      Test wallet (derives credentials, reads balance)
    </GlassButton>
  );
}

/** Switches the whole application to real money. */
function useGoLive(onLive: () => void): { goLive: () => Promise<boolean>; isApplying: boolean } {
  const refresh = useApp(({ refresh }) => refresh);
  const announce = useChangeAnnouncement();
  const { isBusy, run } = useAction();

  const goLive = () =>
    run(
      async () => {
        // Must come first and be awaited: if it throws, the lines below are skipped, so the dialog
        // stays open and no message claims that the app is Live.
        await changeConfig(accountLivePatch);
        // Not awaited, so a slow refresh delays neither the announcement nor the closing of the
        // dialog.
        void Promise.all([refresh.credentials(), refresh.account(), refresh.positions()]);
        announce("The app is LIVE: orders now spend the real USDC in your wallet.", "warn");
        onLive();
      },
      { errorPrefix: "Go live failed: " },
    );
  return { goLive, isApplying: isBusy };
}
