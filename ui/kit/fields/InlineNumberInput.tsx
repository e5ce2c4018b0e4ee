import { type NumberChange, useNumberText } from "./useNumberText";

export interface InlineNumberInputProps {
  value: number;
  /** Called when the field is left with another number. */
  onCommit: NumberChange;
  ariaLabel?: string;
}

/** A narrow number without bounds, for rows. */
export function InlineNumberInput({ value, onCommit, ariaLabel }: InlineNumberInputProps) {
  const input = useNumberText(value, onCommit);
  return (
    <input
      {...input}
      className="tavrek-input tavrek-num is-inline"
      step="any"
      inputMode="decimal"
      aria-label={ariaLabel}
    />
  );
}
