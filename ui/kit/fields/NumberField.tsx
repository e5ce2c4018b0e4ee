import type { ReactNode } from "react";
import { type NumberChange, useNumberText } from "./useNumberText";

export interface NumberFieldProps {
  value: number;
  /** Called when the field is left with another number. */
  onChange: NumberChange;
  min?: number;
  max?: number;
  step?: number;
  prefix?: ReactNode;
  suffix?: ReactNode;
  disabled?: boolean;
  /** For fields without a label around them. */
  ariaLabel?: string;
}

export function NumberField({
  value,
  onChange,
  min,
  max,
  step,
  prefix,
  suffix,
  disabled,
  ariaLabel,
}: NumberFieldProps) {
  const input = useNumberText(value, onChange, { min, max });
  return (
    <span className="tavrek-affix">
      {prefix && <span className="is-prefix">{prefix}</span>}
      <input
        {...input}
        className="tavrek-input tavrek-num"
        min={min}
        max={max}
        step={step}
        disabled={disabled}
        aria-label={ariaLabel}
      />
      {suffix && <span>{suffix}</span>}
    </span>
  );
}
