import type { ReactNode } from "react";
import { QuietButton } from "../QuietButton";
import "./wizard.css";

export interface WizardFooterProps {
  onBack?: () => void;
  onSkip?: () => void;
  skipLabel?: string;
  /** The step's own buttons. */
  children?: ReactNode;
}

export function WizardFooter({
  onBack,
  onSkip,
  skipLabel = "I'll do this later",
  children,
}: WizardFooterProps) {
  return (
    <footer className="tavrek-wizard-foot">
      {onBack && (
        <QuietButton className="tavrek-wizard-back" onClick={onBack}>
          Back
        </QuietButton>
      )}
      {onSkip && <QuietButton onClick={onSkip}>{skipLabel}</QuietButton>}
      {children}
    </footer>
  );
}
