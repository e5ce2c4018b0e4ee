import { TriangleAlert } from "lucide-react";
import type { ReactNode } from "react";
import { joinClasses } from "#ui/glass/joinClasses";

export interface BannerProps {
  tone?: "warn" | "loss";
  title: ReactNode;
  /** The explanation under the title. */
  children?: ReactNode;
  /** A control that mends the problem, if there is one. */
  action?: ReactNode;
}

/** A notice about the whole page, shown at its top. */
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
