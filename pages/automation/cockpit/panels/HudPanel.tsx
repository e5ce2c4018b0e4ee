/*
 * Frames the cockpit's panels and colours signed figures. The frame names its section by its
 * heading through a generated id, and SignedUsd and other panels take their colour from signClass,
 * so one rule decides it.
 */
import { type ReactNode, useId } from "react";
import type { Maybe } from "#model/engine/maybe";
import { joinClasses } from "#ui/glass/joinClasses";
import { formatUsdSigned, isMissing } from "#ui/kit/formatters";

interface HudPanelProps {
  label: ReactNode;
  tag?: ReactNode;
  className?: string;
  children: ReactNode;
}

export function HudPanel({ label, tag, className, children }: HudPanelProps) {
  const labelId = useId();
  return (
    <section className={joinClasses("tavrek-hud-panel", className)} aria-labelledby={labelId}>
      <header className="tavrek-hud-label">
        <span className="tavrek-hud-accent" aria-hidden>
          ◈
        </span>
        <h2 id={labelId}>{label}</h2>
        {tag !== undefined && <span className="tavrek-hud-tag">{tag}</span>}
      </header>
      {children}
    </section>
  );
}

export function SignedUsd({ usd }: { usd: Maybe<number> }) {
  return <span className={signClass(usd)}>{formatUsdSigned(usd)}</span>;
}

/**
 * Missing is tested before the comparison, so an absent figure is dimmed and not judged; 0 counts
 * as good, -0.01 as bad.
 */
export function signClass(value: Maybe<number>): string {
  if (isMissing(value)) return "tavrek-hud-dim";
  return value >= 0 ? "tavrek-hud-good" : "tavrek-hud-bad";
}
