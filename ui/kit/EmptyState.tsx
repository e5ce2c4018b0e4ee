import type { ReactNode } from "react";

export interface EmptyStateProps {
  title?: ReactNode;
  /** What will appear here, and what makes it appear. */
  description?: ReactNode;
  action?: ReactNode;
}

export function EmptyState({ title, description, action }: EmptyStateProps) {
  return (
    <div className="tavrek-empty">
      {title && <b>{title}</b>}
      {description && <p>{description}</p>}
      {action}
    </div>
  );
}
