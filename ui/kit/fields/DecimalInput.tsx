export interface DecimalInputProps {
  /** As it was typed; `parseNumberField` reads it. */
  value: string;
  onChange: (text: string) => void;
  placeholder?: string;
  ariaLabel?: string;
  testId?: string;
}

/** Takes an amount that may be empty: only digits and full stops can be typed. */
export function DecimalInput({ value, onChange, placeholder, ariaLabel, testId }: DecimalInputProps) {
  return (
    <input
      type="text"
      inputMode="decimal"
      className="tavrek-input tavrek-num"
      value={value}
      placeholder={placeholder}
      aria-label={ariaLabel}
      data-testid={testId}
      onChange={(event) => onChange(event.target.value.replace(/[^\d.]/g, ""))}
    />
  );
}
