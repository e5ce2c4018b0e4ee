/*
 * Renders a row of preset buttons, with saving a profile and a reset at its end. A preset and the
 * reset take the same path: `apply` asks through `mayStore`, and only a yes lets `changeConfig`
 * store the patch. The question is rendered inside the bar, since `mayStore` waits for its answer.
 */
import { RotateCcw } from "lucide-react";
import type { ConfigPatch } from "#model/config/appConfig";
import { GlassButton } from "#ui/glass/GlassButton";
import { changeConfig } from "#ui/kit/config/changeConfig";
import { useAction } from "#ui/kit/useAction";
import { SaveProfileButton, type SaveProfileButtonProps } from "../profiles/SaveProfileButton";
import { useSettingsQuestion } from "../profiles/useSettingsQuestion";
import "./presetBar.css";

/** Keys that a patch doesn't name keep their values. No patch switches an engine on. */
export interface EnginePreset {
  id: string;
  name: string;
  hint: string;
  /**
   * Holds just the keys that the preset sets, and is stored as it stands.
   */
  patch: ConfigPatch;
}

interface PresetBarProps {
  presets: readonly EnginePreset[];
  resetPatch: ConfigPatch;
  saveProfile: SaveProfileButtonProps;
}

export function PresetBar({ presets, resetPatch, saveProfile }: PresetBarProps) {
  const [mayStore, question] = useSettingsQuestion(saveProfile.scope);
  const { run } = useAction();
  // The name goes into the question only. The reset passes "Default settings" there, though its
  // button reads "Reset".
  const apply = async (name: string, patch: ConfigPatch) => {
    if (await mayStore(name, patch)) await run(() => changeConfig(patch), { isUrgent: true });
  };
  return (
    <div className="engine-presets">
      {presets.map(({ id, name, hint, patch }) => (
        <GlassButton key={id} isSmall title={hint} onClick={() => apply(name, patch)}>
          {name}
        </GlassButton>
      ))}
      <div className="tavrek-actions">
        <SaveProfileButton isSmall {...saveProfile} />
        <GlassButton isSmall icon={RotateCcw} onClick={() => apply("Default settings", resetPatch)}>
          Reset
        </GlassButton>
      </div>
      {question}
    </div>
  );
}
