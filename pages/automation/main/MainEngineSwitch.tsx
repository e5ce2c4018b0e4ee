/*
 * Shows the main engine as a row with one button that starts or pauses it. The stored
 * enableTrading setting decides which of the two the button does, while the row's mode, title and
 * detail come from useEngineState, fed with the trading status. A start first passes a
 * confirmation question; a pause is sent at once. Both end in setEnabled, which picks the action
 * to run, marks a pause as urgent and announces the outcome.
 */
import { Lock } from "lucide-react";
import { engineReports } from "#model/engine/engineState";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { type ConfirmQuestion, useConfirm } from "#ui/kit/dialogs/useConfirm";
import { ignoreRepeats } from "#ui/kit/ignoreRepeats";
import { useAction } from "#ui/kit/useAction";
import { useNewest } from "#ui/kit/useNewest";
import { useApp } from "#ui/shell/store/useApp";
import { useChangeAnnouncement } from "#ui/shell/store/useChangeAnnouncement";
import { useConfig } from "#ui/shell/store/useConfig";
import { mainEngineTexts, useTradingStatus } from "../../app/dashboard/status/tradingReport";
import { EngineSwitchRow } from "../widgets/EngineSwitchRow";
import { useEngineState } from "../widgets/useEngineState";
import { mainStartNote } from "./mainEngineSettings";

const startQuestion: ConfirmQuestion = {
  title: "Start the MAIN engine?",
  body: "It will place REAL orders with your Polymarket balance following whale + momentum signals. This is not a simulation.\n\nThe Crypto, Copy Trading and Scripts engines are separate and are not affected.",
  note: mainStartNote,
  confirmLabel: "Start engine",
  danger: true,
};

const noWalletText = "No wallet connected — connect one on the Dashboard before starting.";

export function MainEngineSwitch() {
  const isOn = useConfig(({ enableTrading }) => enableTrading);
  // Counts only while the backend is running, so a backend that is still starting or has crashed
  // doesn't show a lock or ask for a wallet.
  const lacksWallet = useApp(({ backend }) => backend.status === "running" && !backend.authOk);
  const state = useEngineState({
    isEnabled: isOn,
    reading: useTradingStatus(),
    readReport: engineReports.main,
    texts: mainEngineTexts,
  });
  const announce = useChangeAnnouncement();
  // Read when the reply arrives, not when the button was clicked. The callback would otherwise
  // keep the value of the render it was created in.
  const willTrade = useNewest(state.willTrade);
  const [confirm, dialog] = useConfirm();
  // Two actions: a start that a slow engine has not answered yet must not hold up the pause.
  const starting = useAction();
  const pausing = useAction();

  // Takes the wanted state instead of flipping the current one, so a second pause sent before isOn
  // has changed is still a pause and never a start.
  const setEnabled = (isEnabled: boolean) =>
    (isEnabled ? starting : pausing).run(() => tavrek.trading.setEnabled(isEnabled), {
      isUrgent: !isEnabled,
      refusal: "Failed to toggle the main engine",
      // The setting can be on while the engine won't trade, so "started" is announced only when
      // willTrade holds at that moment.
      onSuccess: () => {
        if (!isEnabled) announce("Main engine paused");
        else announce(willTrade.current ? "Main engine started" : "Switched on.");
      },
    });
  // A declined question resolves to a falsy answer, and then nothing is sent.
  const start = async () => {
    if (await confirm(startQuestion)) await setEnabled(true);
  };

  // Without a wallet the button gets a lock icon but isn't disabled by it; just an unanswered
  // start disables it, and never while the engine is on. The wallet text replaces the detail in
  // OFF alone, so other modes keep their own explanation.
  return (
    <>
      <EngineSwitchRow
        mode={state.mode}
        title={state.title}
        detail={lacksWallet && state.mode === "OFF" ? noWalletText : state.detail}
      >
        <GlassButton
          variant={isOn ? "danger" : "default"}
          icon={lacksWallet ? Lock : undefined}
          disabled={!isOn && starting.isBusy}
          onClick={isOn ? () => setEnabled(false) : start}
          {...ignoreRepeats}
        >
          {isOn ? "Pause this engine" : "Start this engine"}
        </GlassButton>
      </EngineSwitchRow>
      {dialog}
    </>
  );
}
