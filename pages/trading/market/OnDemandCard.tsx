/*
 * Draws a card with a button in its heading and the caller's content in its body. A press reaches
 * onRun through useSpokenAnswer, whose other half, the answer props, sits on the body where the
 * result appears.
 */
import { type LucideIcon, RefreshCw } from "lucide-react";
import type { ReactNode } from "react";
import { GlassButton } from "#ui/glass/GlassButton";
import { Card } from "#ui/kit/Card";
import { useSpokenAnswer } from "#ui/kit/useSpokenAnswer";
import "./marketPanels.css";

export interface OnDemandCardProps {
  icon: LucideIcon;
  title: string;
  /** What the button does. */
  action: string;
  /**
   * While true, the button is disabled, so a second press can't start another run.
   */
  isBusy: boolean;
  /** Why the button can't be used now. */
  blockedBy?: string | null;
  onRun: () => void;
  children: ReactNode;
}

/** A panel that loads only when its button is pressed. */
export function OnDemandCard({
  icon: Icon,
  title,
  action,
  isBusy,
  blockedBy,
  onRun,
  children,
}: OnDemandCardProps) {
  const { answerProps, askAloud } = useSpokenAnswer(onRun);
  // Any text in blockedBy disables the button and becomes its tooltip; null, undefined and an
  // empty string leave it usable.
  const header = (
    <>
      <Icon className="tavrek-icon" aria-hidden />
      <h3>{title}</h3>
      <GlassButton
        isSmall
        icon={RefreshCw}
        disabled={isBusy || Boolean(blockedBy)}
        isBusy={isBusy}
        title={blockedBy ?? undefined}
        onClick={askAloud}
      >
        {action}
      </GlassButton>
    </>
  );
  return (
    <Card header={header}>
      <div className="tavrek-card-body tavrek-panel" {...answerProps}>
        {children}
      </div>
    </Card>
  );
}
