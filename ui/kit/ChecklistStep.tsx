import type { ReactNode } from "react";
import type { GoLiveStep } from "#model/agents/goLive/goLiveStep";
import { joinClasses } from "#ui/glass/joinClasses";
import { checklistBadges } from "./words/goLive";
import "./checklistStep.css";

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
      {!hideDetail && <p>{step.detail}</p>}
      {children}
    </section>
  );
}
