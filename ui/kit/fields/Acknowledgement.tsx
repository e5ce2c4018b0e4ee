import type { ReactNode } from "react";
import "./fields.css";

export interface AcknowledgementProps {
  checked: boolean;
  onChange: (checked: boolean) => void;
  /** For one that was given earlier and can't be withdrawn. */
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
