/*
 * Heads a wizard step with its progress, title and optional subtitle. The dots get `step` as it
 * is, while the text adds one: step 0 with a count of 4 reads "Step 1 of 4".
 */
import type { ReactNode } from "react";
import { StepDots } from "../StepDots";
import "./wizard.css";

export interface WizardStepHeaderProps {
  /** From 0. */
  step: number;
  count: number;
  title: ReactNode;
  subtitle?: ReactNode;
}

export function WizardStepHeader({ step, count, title, subtitle }: WizardStepHeaderProps) {
  return (
    <header className="tavrek-wizard-head">
      <div className="tavrek-wizard-progress">
        <StepDots count={count} current={step} />
        <span className="tavrek-label" aria-hidden>
          Step {step + 1} of {count}
        </span>
      </div>
      <h2>{title}</h2>
      {subtitle && <p>{subtitle}</p>}
    </header>
  );
}
