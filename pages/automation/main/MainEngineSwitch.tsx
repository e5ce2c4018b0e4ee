import { Lock } from "lucide-react";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { type ConfirmQuestion, useConfirm } from "#ui/kit/dialogs/useConfirm";
import { ignoreRepeats } from "#ui/kit/spending/ignoreRepeats";
import { useAction } from "#ui/kit/useAction";
import { useApp } from "#ui/shell/store/useApp";
import { useEngineRunning } from "#ui/shell/store/useEngineRunning";
import { EngineSwitchRow, type EngineSwitchRowProps } from "../widgets/EngineSwitchRow";

const startQuestion: ConfirmQuestion = {
  title: "Start the MAIN engine?",
  body: "It will place REAL orders with your Polymarket balance following whale + momentum signals. This is not a simulation.\n\nThe Crypto, Copy Trading and Scripts engines are separate and are not affected.",
  confirmLabel: "Start engine",
  danger: true,
};

const refusal = "Failed to toggle the main engine";
const noWalletText = "No wallet connected — connect one on the Dashboard before starting.";

const states = {
  live: {
    state: "live",
    title: "LIVE — placing real orders",
    description: "Follows whale + momentum signals under the gates below. Affects this engine only.",
  },
  waiting: {
    state: "waiting",
    title: "Switched on — waiting for the backend",
    description: "It places real orders as soon as the backend runs again.",
  },
  paused: {
    state: "off",
    title: "Paused",
    description: "Whale and momentum signals are still recorded while paused — only order placement stops.",
  },
} satisfies Record<string, Omit<EngineSwitchRowProps, "children">>;

export function MainEngineSwitch() {
  const isOn = useApp(({ config }) => config?.enableTrading ?? false);
  const hasWallet = useApp(({ backend }) => backend.authOk);
  const isBackendRunning = useEngineRunning();
  const [confirm, dialog] = useConfirm();
  // Two actions: a start that a slow engine has not answered yet must not hold up the pause.
  const starting = useAction();
  const pausing = useAction();

  const start = async () => {
    if (!(await confirm(startQuestion))) return;
    await starting.run(() => tavrek.trading.setEnabled(true), { success: "Main engine started", refusal });
  };
  const pause = () =>
    pausing.run(() => tavrek.trading.setEnabled(false), { success: "Main engine paused", refusal });

  const onState = isBackendRunning ? states.live : states.waiting;
  const row = isOn ? onState : states.paused;
  const lacksWallet = !hasWallet && row !== states.waiting;
  return (
    <>
      <EngineSwitchRow {...row} description={lacksWallet ? noWalletText : row.description}>
        <GlassButton
          variant={isOn ? "danger" : "default"}
          icon={hasWallet ? undefined : Lock}
          disabled={!isOn && starting.isBusy}
          onClick={isOn ? pause : start}
          {...ignoreRepeats}
        >
          {isOn ? "Pause this engine" : "Start this engine"}
        </GlassButton>
      </EngineSwitchRow>
      {dialog}
    </>
  );
}
