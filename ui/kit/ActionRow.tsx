import type { ReactNode } from "react";
import "./actionRow.css";

export interface ActionRowProps {
  icon?: ReactNode;
  title?: ReactNode;
  text: ReactNode;
  /** The buttons. */
  children?: ReactNode;
}

/** A row of a card: an explanation on the left, its buttons on the right. */
export function ActionRow({ icon, title, text, children }: ActionRowProps) {
  return (
    <div className="tavrek-action-row">
      {icon}
      <div className="tavrek-action-row-text">
        {title && <h3>{title}</h3>}
        <p>{text}</p>
      </div>
      {children && <div className="tavrek-actions">{children}</div>}
    </div>
  );
}
