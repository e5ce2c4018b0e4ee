import type { ReactNode } from "react";
import { type ConfirmQuestion, useConfirm } from "#ui/kit/dialogs/useConfirm";
import { PlainSwitch } from "#ui/kit/fields/PlainSwitch";
import { Pill, type PillTone } from "#ui/kit/Pill";
import { useIsPaper } from "#ui/shell/store/useConfig";
import { type EngineRowState, EngineSwitchRow } from "./EngineSwitchRow";
import { describeEngineMode, type EngineMode, type EngineModeTexts, type EngineReport } from "./engineMode";
import { useUnconfirmedSwitch } from "./unconfirmedSwitch";

export interface EngineSwitchTexts extends EngineModeTexts {
  label: string;
  enableQuestion: ConfirmQuestion;
}

export interface EngineSwitchProps {
  texts: EngineSwitchTexts;
  isEnabled: boolean;
  /** Null while it has not reported, or is down. */
  report: EngineReport | null;
  /** Holds back a start. Stopping never waits for anything. */
  isBusy: boolean;
  onSwitch: (isEnabled: boolean) => void;
  /** The figures beside the switch. */
  children?: ReactNode;
}

const looks: Record<EngineMode, { row: EngineRowState; pill: PillTone }> = {
  LIVE: { row: "live", pill: "loss" },
  WAITING: { row: "waiting", pill: "warn" },
  OFF: { row: "off", pill: "neutral" },
};

/** The switch of an engine that reports whether it trades. Switching on asks first, switching off never. */
export function EngineSwitch({ texts, isEnabled, report, isBusy, onSwitch, children }: EngineSwitchProps) {
  const [confirm, dialog] = useConfirm();
  const isPaper = useIsPaper();
  const unconfirmedText = useUnconfirmedSwitch(isEnabled)?.title;
  const [mode, description] = describeEngineMode({ isEnabled, isPaper, unconfirmedText, report }, texts);

  const requestSwitch = async (isOn: boolean) => {
    if (!isOn || (await confirm(texts.enableQuestion))) onSwitch(isOn);
  };

  return (
    <>
      <EngineSwitchRow state={looks[mode].row} title={texts.label} description={description}>
        {children}
        <CryptoModePill mode={mode} />
        <PlainSwitch
          label={texts.label}
          checked={isEnabled}
          disabled={isBusy && !isEnabled}
          onChange={requestSwitch}
        />
      </EngineSwitchRow>
      {dialog}
    </>
  );
}

function CryptoModePill({ mode }: { mode: EngineMode }) {
  return (
    <Pill tone={looks[mode].pill} caps>
      {mode}
    </Pill>
  );
}
