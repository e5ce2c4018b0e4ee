import { Info, TriangleAlert } from "lucide-react";
import type { ReactNode } from "react";
import { joinClasses } from "../glass/joinClasses";

export interface NoticeBoxProps {
  tone?: "info" | "warn";
  children?: ReactNode;
}

/** Explains or warns beside what it is about. Without a text there is no box. */
export function NoticeBox({ tone = "info", children }: NoticeBoxProps) {
  if (!children) return null;
  const isWarning = tone === "warn";
  const Icon = isWarning ? TriangleAlert : Info;
  return (
    <div className={joinClasses("tavrek-notice", isWarning && "is-warn")}>
      <Icon className="tavrek-icon" aria-hidden />
      <div>{children}</div>
    </div>
  );
}
