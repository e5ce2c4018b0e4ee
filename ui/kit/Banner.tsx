import { TriangleAlert } from "lucide-react";
import type { ReactNode } from "react";
import { joinClasses } from "#ui/glass/joinClasses";

export interface BannerProps {
  tone?: "warn" | "loss";
  title: ReactNode;
  /** What it means. */
  children?: ReactNode;
  /** The way out, if there is one. */
  action?: ReactNode;
}

/** Speaks for the whole page, so it stands on top of it. */
export function Banner({ tone = "warn", title, children, action }: BannerProps) {
  return (
    <div role="status" className={joinClasses("tavrek-banner", `is-${tone}`)}>
      <TriangleAlert className="tavrek-icon" aria-hidden />
      <div>
        <b>{title}</b>
        {children}
      </div>
      {action}
    </div>
  );
}
