/*
 * Supplies the frame of an engine's strategy settings: a card with a fixed heading, grids of
 * settings and a box for notes. The page puts the grids and notes into the card as children and
 * passes the config to each grid. Nothing here stores a change; the settings are handed on to
 * `SettingsGrid`.
 */
import { SlidersHorizontal } from "lucide-react";
import type { ReactNode } from "react";
import type { AppConfig } from "#model/config/appConfig";
import { Card } from "#ui/kit/Card";
import { SettingsGrid } from "#ui/kit/settings/SettingsGrid";
import type { Setting } from "#ui/kit/settings/setting";
import "./strategySettings.css";

export interface KnobGroup {
  title?: string;
  /**
   * Shown in the order given here.
   */
  knobs: readonly Setting[];
}

interface StrategySettingsCardProps {
  className?: string;
  /** At the right end of the head. */
  summary: ReactNode;
  children: ReactNode;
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

/**
 * Takes the fields of a `KnobGroup` as its own props, so a page can spread a group into it and add
 * the config. Without a title, no heading is rendered.
 */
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
