import { joinClasses } from "#ui/glass/joinClasses";
import "./progressBar.css";

export interface ProgressBarProps {
  /** 0 to 1; anything else is held to that range. */
  fraction: number;
  /** Names the bar for screen readers. */
  label: string;
  tone?: "accent" | "win" | "warn" | "loss";
}

export function ProgressBar({ fraction, label, tone = "accent" }: ProgressBarProps) {
  const percent = Math.min(1, Math.max(0, fraction || 0)) * 100;
  return (
    <div
      role="progressbar"
      aria-label={label}
      aria-valuenow={Math.round(percent)}
      className={joinClasses("tavrek-progress", tone !== "accent" && `is-${tone}`)}
    >
      <i style={{ width: `${percent}%` }} />
    </div>
  );
}
