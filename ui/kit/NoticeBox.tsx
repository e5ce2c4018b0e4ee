/*
 * Shows its content in a box beside an icon, with the tone choosing both the icon and the colour
 * class.
 */
import { CircleCheck, Info, TriangleAlert } from "lucide-react";
import type { ReactNode } from "react";
import { joinClasses } from "#ui/glass/joinClasses";

export interface NoticeBoxProps {
  tone?: "info" | "ok" | "warn" | "bad";
  children?: ReactNode;
}

const tones = {
  info: { className: "", Icon: Info },
  ok: { className: "is-win", Icon: CircleCheck },
  warn: { className: "is-warn", Icon: TriangleAlert },
  bad: { className: "is-loss", Icon: TriangleAlert },
};

/** Explains or warns beside what it is about. Without a text there is no box. */
export function NoticeBox({ tone = "info", children }: NoticeBoxProps) {
  // Null, an empty string and 0 count as no text. An element that renders nothing still gets a
  // box, because the element itself is truthy.
  if (!children) return null;
  const { className, Icon } = tones[tone];
  return (
    <div className={joinClasses("tavrek-notice", className)}>
      <Icon className="tavrek-icon" aria-hidden />
      <div>{children}</div>
    </div>
  );
}
