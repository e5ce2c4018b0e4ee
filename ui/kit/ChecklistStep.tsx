import type { ReactNode } from "react";
import type { GoLiveStep } from "#model/agents/goLive/goLiveStep";
import { joinClasses } from "#ui/glass/joinClasses";
import "./checklistStep.css";
import { CircleAlert, CircleCheck, type LucideIcon, TriangleAlert, Zap } from "lucide-react";
import type { GoLiveStepState } from "#model/agents/goLive/goLiveStep";

/** How a step of a go-live checklist shows its state. */
const checklistBadges: Record<GoLiveStepState, { label: string; icon: LucideIcon; tone: string }> = {
  ok: { label: "Ready", icon: CircleCheck, tone: "tavrek-win" },
  warn: { label: "Check", icon: TriangleAlert, tone: "tavrek-warn" },
  apply: { label: "Applied by Go live", icon: Zap, tone: "tavrek-accent" },
  block: { label: "Needs you", icon: CircleAlert, tone: "tavrek-loss" },
};

export interface ChecklistStepProps {
  /** Counts from 1. */
  number: number;
  step: GoLiveStep;
  hideDetail?: boolean;
  /** Controls that help to pass the step. */
  children?: ReactNode;
}

/** One condition of going live, with the state it is in. */
export function ChecklistStep({ number, step, hideDetail, children }: ChecklistStepProps) {
  const { label, icon: Icon, tone } = checklistBadges[step.state];
  return (
    <section className={joinClasses("tavrek-box tavrek-checkstep", step.state === "block" && "is-blocked")}>
      <header>
        <h3>
          {number}. {step.title}
        </h3>
        <span className={tone}>
          <Icon className="tavrek-icon tavrek-icon-sm" aria-hidden />
          {label}
        </span>
      </header>
      {!hideDetail && <p role="status">{step.detail}</p>}
      {children}
    </section>
  );
}
