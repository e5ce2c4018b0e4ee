import { Info, TriangleAlert } from "lucide-react";
import type { ReactNode } from "react";
import { joinClasses } from "#ui/glass/joinClasses";

export interface NoticeBoxProps {
  tone?: "info" | "warn" | "bad";
  children?: ReactNode;
}

const toneClasses = { info: "", warn: "is-warn", bad: "is-loss" };

/** Explains or warns beside what it is about. Without a text there is no box. */
export function NoticeBox({ tone = "info", children }: NoticeBoxProps) {
  if (!children) return null;
  const Icon = tone === "info" ? Info : TriangleAlert;
  return (
    <div className={joinClasses("tavrek-notice", toneClasses[tone])}>
      <Icon className="tavrek-icon" aria-hidden />
      <div>{children}</div>
    </div>
  );
}
