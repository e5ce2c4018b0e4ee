import { RotateCcw } from "lucide-react";
import type { AppConfig, ConfigPatch } from "#model/config/appConfig";
import { changeConfig } from "#ui/kit/config/changeConfig";
import { useConfirm } from "#ui/kit/dialogs/useConfirm";
import { SpendingButton } from "#ui/kit/spending/SpendingButton";
import { useAction } from "#ui/kit/useAction";
import { useConfig } from "#ui/shell/store/useConfig";
import { realTradingQuestion } from "../profiles/realTradingQuestion";
import { SaveProfileButton, type SaveProfileButtonProps } from "../profiles/SaveProfileButton";
import "./presetBar.css";

/** Keys that a patch doesn't name keep their values. No patch switches an engine on. */
export interface EnginePreset {
  id: string;
  name: string;
  hint: string;
  patch: ConfigPatch;
}

interface PresetBarProps {
  presets: readonly EnginePreset[];
  resetPatch: ConfigPatch;
  saveProfile: SaveProfileButtonProps;
}

export function PresetBar({ presets, resetPatch, saveProfile }: PresetBarProps) {
  const current = useConfig();
  const [confirm, confirmDialog] = useConfirm();
  const { isBusy, run } = useAction();
  const applying = (name: string, patch: ConfigPatch) => ({
    disabled: isBusy,
    onClick: async () => {
      const applyTo = (settings: AppConfig) => ({ ...settings, ...patch });
      const question = realTradingQuestion(name, saveProfile.scope, current, applyTo);
      if (question && !(await confirm(question))) return;
      await run(() => changeConfig(patch));
    },
  });
  return (
    <div className="engine-presets">
      {presets.map(({ id, name, hint, patch }) => (
        <SpendingButton key={id} isSmall title={hint} {...applying(name, patch)}>
          {name}
        </SpendingButton>
      ))}
      <div className="tavrek-actions">
        <SaveProfileButton isSmall {...saveProfile} />
        <SpendingButton isSmall icon={RotateCcw} {...applying("Default settings", resetPatch)}>
          Reset
        </SpendingButton>
      </div>
      {confirmDialog}
    </div>
  );
}
