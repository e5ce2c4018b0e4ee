import type { ReactNode } from "react";
import "./wizard.css";

export interface ChoiceCardProps {
  selected: boolean;
  onClick: () => void;
  title: ReactNode;
  badge?: ReactNode;
  children?: ReactNode;
}

/** One of several options that need more words than a button holds. */
export function ChoiceCard({ selected, onClick, title, badge, children }: ChoiceCardProps) {
  return (
    <button type="button" className="tavrek-choice-card" aria-pressed={selected} onClick={onClick}>
      <i aria-hidden />
      <b>{title}</b>
      {badge}
      {children && <span className="tavrek-hint tavrek-choice-card-body">{children}</span>}
    </button>
  );
}
