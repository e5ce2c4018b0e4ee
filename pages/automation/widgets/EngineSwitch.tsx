import type { ReactNode } from "react";
import type { EngineMode, EngineState, EngineTexts } from "#model/engine/engineState";
import { type ConfirmQuestion, useConfirm } from "#ui/kit/dialogs/useConfirm";
import { PlainSwitch } from "#ui/kit/fields/PlainSwitch";
import { Pill, type PillTone } from "#ui/kit/Pill";
import { EngineSwitchRow } from "./EngineSwitchRow";
import { type EngineStateOptions, useEngineState } from "./useEngineState";

export interface EngineSwitchTexts extends EngineTexts {
  label: string;
  enableQuestion: ConfirmQuestion;
}

export interface EngineSwitchProps<Reply> extends EngineStateOptions<Reply> {
  texts: EngineSwitchTexts;
  /** Holds back a start. Stopping never waits for anything. */
  isBusy: boolean;
  onSwitch: (isEnabled: boolean) => void;
  /** The figures beside the switch. */
  children?: ReactNode;
}

const pillTones: Record<EngineMode, PillTone> = { LIVE: "loss", WAITING: "warn", OFF: "neutral" };

/** The switch of an engine that reports whether it trades. Switching on asks first, switching off never. */
export function EngineSwitch<Reply>({ isBusy, onSwitch, children, ...engine }: EngineSwitchProps<Reply>) {
  const { texts, isEnabled } = engine;
  const [confirm, dialog] = useConfirm();
  const state = useEngineState(engine);
  const { mode } = state;

  const requestSwitch = async (isOn: boolean) => {
    if (!isOn || (await confirm(texts.enableQuestion))) onSwitch(isOn);
  };

  return (
    <>
      <EngineSwitchRow mode={mode} title={texts.label} detail={describeState(state)}>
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

/** What holds a waiting engine back stands below, on its page. */
function describeState({ mode, title, detail }: EngineState): ReactNode {
  if (mode === "WAITING" || !detail) return title;
  return (
    <>
      {title}
      <br />
      {detail}
    </>
  );
}

function CryptoModePill({ mode }: { mode: EngineMode }) {
  return (
    <Pill tone={pillTones[mode]} caps>
      {mode}
    </Pill>
  );
}
