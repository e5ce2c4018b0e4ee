import type { ReactNode } from "react";

export interface PageFrameProps {
  title?: ReactNode;
  subtitle?: ReactNode;
  actions?: ReactNode;
  children?: ReactNode;
}

/** A page: its head stays, its body scrolls. */
export function PageFrame({ title, subtitle, actions, children }: PageFrameProps) {
  return (
    <div className="tavrek-page">
      <header className="tavrek-page-head">
        <div>
          <h1>{title}</h1>
          {subtitle && <p>{subtitle}</p>}
        </div>
        {actions && <div className="tavrek-actions">{actions}</div>}
      </header>
      <div className="tavrek-page-body">{children}</div>
    </div>
  );
}
