import { type ReactNode, useEffect } from "react";
import { GlassGround } from "#ui/glass/GlassGround";
import { focusPageIfLost } from "./focusPageIfLost";

export interface PageFrameProps {
  title?: ReactNode;
  subtitle?: ReactNode;
  /** Why the page can't show the newest figures; stands in the subtitle's place, where it moves nothing. */
  problem?: string | null;
  actions?: ReactNode;
  children?: ReactNode;
}

/** A page: its head stays, its body scrolls. */
export function PageFrame({ title, subtitle, problem, actions, children }: PageFrameProps) {
  // What led here may have left with the last page.
  useEffect(focusPageIfLost, []);
  return (
    <GlassGround value={false}>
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
    </GlassGround>
  );
}
