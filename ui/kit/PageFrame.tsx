import { type KeyboardEvent, type ReactNode, useEffect, useRef } from "react";
import { joinClasses } from "#ui/glass/joinClasses";
import { LiveGlassContext } from "#ui/glass/LiveGlassContext";
import { AsOf } from "./AsOf";
import { focusPageIfLost } from "./focusPageIfLost";

export interface PageFrameProps {
  title?: ReactNode;
  subtitle?: ReactNode;
  /** Why the page can't show the newest figures; lies over the subtitle, so that nothing below moves. */
  problem?: string | null;
  /** The time of the page's records, if they may be outdated. */
  asOf?: number | null;
  actions?: ReactNode;
  /** Puts the subtitle under title and actions, where wide actions would leave it a narrow column. */
  isSubtitleWide?: boolean;
  children?: ReactNode;
}

const SCROLL_KEYS = ["PageDown", "PageUp", "ArrowDown", "ArrowUp", "Home", "End", " "];

/** A page: its head stays, its body scrolls. */
export function PageFrame({
  title,
  subtitle,
  problem,
  asOf = null,
  actions,
  isSubtitleWide,
  children,
}: PageFrameProps) {
  // The control that navigated here may have unmounted with the previous page.
  useEffect(focusPageIfLost, []);
  const body = useRef<HTMLDivElement>(null);
  // The browser scrolls what lies around the focus, and nothing that scrolls lies around `main`.
  const passScrollKeyToBody = ({ key, target, currentTarget }: KeyboardEvent) => {
    if (target === currentTarget && SCROLL_KEYS.includes(key)) body.current?.focus({ preventScroll: true });
  };
  return (
    <LiveGlassContext value={false}>
      <main tabIndex={-1} className="tavrek-page" onKeyDown={passScrollKeyToBody}>
        <header className={joinClasses("tavrek-page-head", isSubtitleWide && "is-wide")}>
          <div>
            <div className="tavrek-page-title">
              <h1>{title}</h1>
              <AsOf at={asOf} />
            </div>
            {(problem || subtitle) && (
              <p>
                {subtitle}
                {problem && (
                  <span className="tavrek-warn" title={problem}>
                    Not up to date: {problem}
                  </span>
                )}
              </p>
            )}
          </div>
          {actions && <div className="tavrek-actions">{actions}</div>}
        </header>
        <div ref={body} tabIndex={-1} className="tavrek-page-body">
          {children}
        </div>
      </main>
    </LiveGlassContext>
  );
}
