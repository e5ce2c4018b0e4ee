import type { ReactNode } from "react";
import "./acknowledgement.css";

export interface AcknowledgementProps {
  checked: boolean;
  onChange: (checked: boolean) => void;
  /** Given before, and not to be taken back. */
  disabled?: boolean;
  /** What the user confirms. */
  children?: ReactNode;
}

/** A sentence that the user confirms with a tick. */
export function Acknowledgement({ checked, onChange, disabled, children }: AcknowledgementProps) {
  return (
    <label className="tavrek-acknowledgement">
      <input
        type="checkbox"
        className="tavrek-check"
        checked={checked}
        disabled={disabled}
        onChange={(event) => onChange(event.target.checked)}
      />
      <span>{children}</span>
    </label>
  );
}
