import type { Ref } from "react";
import { NumberInput } from "#ui/kit/fields/NumberInput";

export interface TicketFieldProps {
  label: string;
  /** As typed; `readNumberField` reads it. */
  text: string;
  onChange: (text: string) => void;
  /** Hints for the keyboard and its arrows; what is typed is never corrected. */
  min: number;
  max?: number;
  placeholder?: string;
  ref?: Ref<HTMLInputElement>;
  onFocus?: () => void;
  onBlur?: () => void;
}

export function TicketField({ label, text, onChange, ...attributes }: TicketFieldProps) {
  return (
    <label>
      <span className="tavrek-label">{label}</span>
      <NumberInput {...attributes} text={text} onTextChange={onChange} />
    </label>
  );
}
