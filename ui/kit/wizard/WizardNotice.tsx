/*
 * Draws a message as a `NoticeBox`: "error" becomes its "bad" tone, other tones pass unchanged,
 * and an absent title or body leaves no empty element.
 */
import type { ReactNode } from "react";
import { NoticeBox } from "../NoticeBox";

export interface WizardNoticeProps {
  tone: "error" | "ok" | "info" | "warn";
  title?: ReactNode;
  children?: ReactNode;
}

export function WizardNotice({ tone, title, children }: WizardNoticeProps) {
  return (
    <NoticeBox tone={tone === "error" ? "bad" : tone}>
      {title && <b>{title}</b>}
      {children && <div>{children}</div>}
    </NoticeBox>
  );
}
