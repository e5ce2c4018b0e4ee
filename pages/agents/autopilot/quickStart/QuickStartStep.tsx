import { type ReactNode, useEffect, useRef } from "react";
import { quickStartSteps } from "#model/ai/autopilotCadences";
import { GlassButton } from "#ui/glass/GlassButton";
import { WizardFooter } from "#ui/kit/wizard/WizardFooter";
import { WizardStepHeader } from "#ui/kit/wizard/WizardStepHeader";
import "./quickStart.css";

export interface StepNavigation {
  /** From 0. */
  step: number;
  onBack?: () => void;
  onSkip?: () => void;
  onNext: () => void;
}

interface QuickStartStepProps extends StepNavigation {
  title: string;
  subtitle: string;
  skipLabel?: string;
  nextLabel?: string;
  canContinue?: boolean;
  isBusy?: boolean;
  /** Stands before the primary button. */
  action?: ReactNode;
  children: ReactNode;
}

/** The frame of every step. Steps share one height where they fit it, so that the buttons stay under the pointer. */
export function QuickStartStep({
  step,
  onBack,
  onSkip,
  onNext,
  title,
  subtitle,
  skipLabel,
  nextLabel = "Continue",
  canContinue = true,
  isBusy,
  action,
  children,
}: QuickStartStepProps) {
  const body = useRef<HTMLDivElement>(null);
  // The button that led here is gone, and the focus with it.
  useEffect(() => {
    const start = body.current?.querySelector<HTMLElement>('[aria-pressed="true"], input');
    (start ?? body.current?.closest<HTMLElement>('[role="dialog"]'))?.focus({ preventScroll: true });
  }, []);
  const next = useRef<HTMLButtonElement>(null);
  // The key box goes away once its key works.
  useEffect(() => {
    if (canContinue && !isBusy && document.activeElement === document.body) next.current?.focus();
  }, [canContinue, isBusy]);

  return (
    <div className="tavrek-quick-start">
      <WizardStepHeader step={step} count={quickStartSteps} title={title} subtitle={subtitle} />
      <div ref={body} className="tavrek-stack tavrek-quick-start-body">
        {children}
      </div>
      <WizardFooter
        onBack={isBusy ? undefined : onBack}
        onSkip={isBusy ? undefined : onSkip}
        skipLabel={skipLabel}
      >
        {action}
        <GlassButton
          ref={next}
          variant="primary"
          disabled={!canContinue || isBusy}
          isBusy={isBusy}
          onClick={() => onNext()}
        >
          {nextLabel}
        </GlassButton>
      </WizardFooter>
    </div>
  );
}
