/*
 * Edits one optional number as text: numberText writes the value into the field, and
 * parseNumberField turns each edit back for the owner.
 */
import { numberText, parseNumberField } from "#ui/kit/fields/numberFieldText";

export interface FilterNumberInputProps {
  label: string;
  /**
   * Null stands for no limit, and the field then shows its "any" placeholder.
   */
  value: number | null;
  onChange: (value: number | null) => void;
}

export function FilterNumberInput({ label, value, onChange }: FilterNumberInputProps) {
  // The label encloses the input, which names it without an id.
  return (
    <label>
      <span className="tavrek-label">{label}</span>
      <input
        type="number"
        step="any"
        placeholder="any"
        className="tavrek-input tavrek-num"
        value={numberText(value)}
        onChange={(event) => onChange(parseNumberField(event.target.value))}
        // Scrolling the page over a focused field would otherwise change its number.
        onWheel={(event) => event.currentTarget.blur()}
      />
    </label>
  );
}
