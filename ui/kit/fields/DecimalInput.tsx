import { NumberInput } from "./NumberInput";

export interface DecimalInputProps {
  /** As it was typed; `parseNumberField` reads it. */
  value: string;
  onChange: (text: string) => void;
  placeholder?: string;
  ariaLabel?: string;
  testId?: string;
}

/** An amount that may be empty: only digits and decimal signs can be typed. */
export function DecimalInput({ value, onChange, placeholder, ariaLabel, testId }: DecimalInputProps) {
  return (
    <NumberInput
      text={value}
      min={0}
      placeholder={placeholder}
      aria-label={ariaLabel}
      data-testid={testId}
      onTextChange={(text) => onChange(text.replace(/[^\p{Nd}.,．，٫]/gu, ""))}
    />
  );
}
