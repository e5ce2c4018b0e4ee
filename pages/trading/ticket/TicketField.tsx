import type { Ref } from "react";

export interface TicketFieldProps {
  label: string;
  /** As typed; empty when it is no number. */
  text: string;
  onChange: (text: string) => void;
  /** Hints for the keyboard and its arrows; what is typed is never corrected. */
  min: number;
  max?: number;
  placeholder?: string;
  ref?: Ref<HTMLInputElement>;
  onBlur?: () => void;
}

export function TicketField({ label, text, onChange, ...attributes }: TicketFieldProps) {
  return (
    <label>
      <span className="tavrek-label">{label}</span>
      <input
        {...attributes}
        type="number"
        step="any"
        className="tavrek-input tavrek-num"
        value={text}
        onChange={(event) => onChange(event.target.value)}
        // Scrolling the page over a focused field would otherwise change its number.
        onWheel={(event) => event.currentTarget.blur()}
      />
    </label>
  );
}
