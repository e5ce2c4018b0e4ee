import { type ReactNode, useEffect } from "react";
import { LiveGlassContext } from "#ui/glass/LiveGlassContext";
import { focusPageIfLost } from "./focusPageIfLost";

export interface PageFrameProps {
  title?: ReactNode;
  subtitle?: ReactNode;
  /** Why the page can't show the newest figures; replaces the subtitle, so that the layout doesn't shift. */
  problem?: string | null;
  actions?: ReactNode;
  children?: ReactNode;
}

/** A page: its head stays, its body scrolls. */
export function PageFrame({ title, subtitle, problem, actions, children }: PageFrameProps) {
  // The control that navigated here may have unmounted with the previous page.
  useEffect(focusPageIfLost, []);
  return (
    <LiveGlassContext value={false}>
      <main tabIndex={-1} className="tavrek-page">
        <header className="tavrek-page-head">
          <div>
            <h1>{title}</h1>
            {problem ? (
              <p className="tavrek-warn">Not up to date: {problem}</p>
            ) : (
              subtitle && <p>{subtitle}</p>
            )}
          </div>
          {actions && <div className="tavrek-actions">{actions}</div>}
        </header>
        <div className="tavrek-page-body">{children}</div>
      </main>
    </LiveGlassContext>
  );
}
