import { Lock } from "lucide-react";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { type ConfirmQuestion, useConfirm } from "#ui/kit/dialogs/useConfirm";
import { ignoreRepeats } from "#ui/kit/ignoreRepeats";
import { useAction } from "#ui/kit/useAction";
import { useConfig } from "#ui/shell/store/useConfig";
import { useStore } from "#ui/state/store";
import { type EngineRow, EngineSwitchRow } from "../widgets/EngineSwitchRow";
import { useSwitchAnnouncement, useSwitchCaveat } from "../widgets/unconfirmedSwitch";
import { useLacksWallet } from "../widgets/useLacksWallet";
import { unansweredSwitches, untilAnswered } from "./unansweredSwitches";

const startQuestion: ConfirmQuestion = {
  title: "Start the MAIN engine?",
  body: "It will place REAL orders with your Polymarket balance following whale + momentum signals. This is not a simulation.\n\nThe Crypto, Copy Trading and Scripts engines are separate and are not affected.",
  confirmLabel: "Start engine",
  danger: true,
};

const noWalletText = "No wallet connected — connect one on the Dashboard before starting.";

const states = {
  live: {
    state: "live",
    title: "LIVE — placing real orders",
    description: "Follows whale + momentum signals under the gates below. Affects this engine only.",
  },
  paused: {
    state: "off",
    title: "Paused",
    description: "Whale and momentum signals are still recorded while paused — only order placement stops.",
  },
  starting: {
    state: "waiting",
    title: "Starting…",
    description: "It places real orders as soon as the backend has confirmed.",
  },
  pausing: {
    state: "waiting",
    title: "Pausing…",
    description: "It may still place orders until the backend has confirmed.",
  },
} satisfies Record<string, EngineRow>;

export function MainEngineSwitch() {
  const isOn = useConfig(({ enableTrading }) => enableTrading);
  const lacksWallet = useLacksWallet();
  const caveat = useSwitchCaveat(isOn);
  const unanswered = useStore(unansweredSwitches);
  const announce = useSwitchAnnouncement("enableTrading");
  const [confirm, dialog] = useConfirm();
  // Two actions: a start that a slow engine has not answered yet must not hold up the pause.
  const starting = useAction();
  const pausing = useAction();

  const setEnabled = (isEnabled: boolean) =>
    (isEnabled ? starting : pausing).run(
      () => untilAnswered(isEnabled, tavrek.trading.setEnabled(isEnabled)),
      {
        isUrgent: !isEnabled,
        refusal: "Failed to toggle the main engine",
        onSuccess: () => announce(isEnabled, isEnabled ? "Main engine started" : "Main engine paused"),
      },
    );
  const start = async () => {
    if (await confirm(startQuestion)) await setEnabled(true);
  };

  const settled = isOn ? states.live : states.paused;
  const underway = unanswered.isNewestStart ? states.starting : states.pausing;
  const row = caveat ?? (unanswered.count === 0 ? settled : underway);
  return (
    <>
      <EngineSwitchRow {...row} description={lacksWallet && !caveat ? noWalletText : row.description}>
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
