import { RotateCcw, SlidersHorizontal } from "lucide-react";
import type { ReactNode } from "react";
import type { AppConfig, ConfigPatch } from "#model/config/appConfig";
import { Card } from "#ui/kit/Card";
import { changeConfig } from "#ui/kit/config/changeConfig";
import { SettingsGrid } from "#ui/kit/settings/SettingsGrid";
import type { Setting } from "#ui/kit/settings/setting";
import { SpendingButton } from "#ui/kit/spending/SpendingButton";
import { useAction } from "#ui/kit/useAction";
import { SaveProfileButton, type SaveProfileButtonProps } from "../profiles/SaveProfileButton";
import "./strategySettings.css";

/** Keys that a patch doesn't name keep their values. No patch switches an engine on. */
export interface EnginePreset {
  id: string;
  name: string;
  hint: string;
  patch: ConfigPatch;
}

export interface KnobGroup {
  title?: string;
  knobs: readonly Setting[];
  /** They decide how much money the engine can spend or lose. */
  limitsMoney?: boolean;
}

interface StrategySettingsCardProps {
  className?: string;
  /** At the right end of the head. */
  summary: ReactNode;
  children: ReactNode;
}

interface PresetBarProps {
  presets: readonly EnginePreset[];
  resetPatch: ConfigPatch;
  saveProfile: SaveProfileButtonProps;
}

export function StrategySettingsCard({ className, summary, children }: StrategySettingsCardProps) {
  return (
    <Card
      className={className}
      header={
        <>
          <SlidersHorizontal className="tavrek-icon tavrek-muted" aria-hidden />
          <h3>Strategy settings</h3>
          <span className="tavrek-hint">changes apply live</span>
          {summary}
        </>
      }
    >
      {children}
    </Card>
  );
}

export function PresetBar({ presets, resetPatch, saveProfile }: PresetBarProps) {
  const { isBusy, run } = useAction();
  const applying = (patch: ConfigPatch) => ({
    disabled: isBusy,
    onClick: () => run(() => changeConfig(patch)),
  });
  return (
    <div className="engine-presets">
      {presets.map(({ id, name, hint, patch }) => (
        <SpendingButton key={id} isSmall title={hint} {...applying(patch)}>
          {name}
        </SpendingButton>
      ))}
      <div className="tavrek-actions">
        <SaveProfileButton isSmall {...saveProfile} />
        <SpendingButton isSmall icon={RotateCcw} {...applying(resetPatch)}>
          Reset
        </SpendingButton>
      </div>
    </div>
  );
}

export function KnobGrid({ title, knobs, config }: KnobGroup & { config: AppConfig }) {
  return (
    <div className="engine-knob-group">
      {title && <h4 className="tavrek-label">{title}</h4>}
      <SettingsGrid settings={knobs} config={config} isCompact />
    </div>
  );
}

export function SettingsNote({ children }: { children: ReactNode }) {
  return <div className="engine-settings-note">{children}</div>;
}
