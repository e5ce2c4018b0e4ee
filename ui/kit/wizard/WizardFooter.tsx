import type { ReactNode } from "react";
import { ignoreRepeats } from "../ignoreRepeats";
import { QuietButton } from "../QuietButton";
import "./wizard.css";

export interface WizardFooterProps {
  onBack?: () => void;
  onSkip?: () => void;
  skipLabel?: string;
  /** The step's own buttons. */
  children?: ReactNode;
}

/** A double click moves one step: the next step's buttons stand in the same place. */
export function WizardFooter({
  onBack,
  onSkip,
  skipLabel = "I'll do this later",
  children,
}: WizardFooterProps) {
  return (
    <footer {...ignoreRepeats} className="tavrek-wizard-foot">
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
