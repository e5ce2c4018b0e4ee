import type { LucideIcon } from "lucide-react";
import type { ReactNode } from "react";
import { joinClasses } from "#ui/glass/joinClasses";
import { MiniStat } from "#ui/kit/figures/MiniStat";
import "./snapshotCard.css";

export interface SnapshotFigure {
  label: string;
  value: string | number;
}

export interface SnapshotCardProps {
  icon: LucideIcon;
  /** A text color, which tints the icon's tile. */
  iconClassName?: string;
  name: string;
  caption: ReactNode;
  isActive: boolean;
  figures: readonly SnapshotFigure[];
  actions: ReactNode;
  children?: ReactNode;
}

/** A named set of settings, built in or saved: what it is, its key figures, and what can be done with it. */
export function SnapshotCard({
  icon: Icon,
  iconClassName,
  name,
  caption,
  isActive,
  figures,
  actions,
  children,
}: SnapshotCardProps) {
  return (
    <article aria-label={name} className={joinClasses("tavrek-card snapshot-card", isActive && "is-active")}>
      <header>
        <span className={joinClasses("snapshot-icon", iconClassName)}>
          <Icon className="tavrek-icon" aria-hidden />
        </span>
        <div>
          <h3 title={name}>{name}</h3>
          {caption}
        </div>
      </header>
      {children}
      <div className="snapshot-figures">
        {figures.map((figure) => (
          <MiniStat key={figure.label} {...figure} />
        ))}
      </div>
      {actions}
    </article>
  );
}
