/*
 * Draws a checkbox that is announced as a switch. It holds no state: a press reports the wanted
 * one, or nothing while disabled, and `checked` decides what shows.
 */
import { useKeptFocus } from "#ui/glass/useKeptFocus";

export interface PlainSwitchProps {
  checked: boolean;
  onChange: (checked: boolean) => void;
  disabled?: boolean;
  label?: string;
}

export function PlainSwitch({ checked, onChange, disabled = false, label }: PlainSwitchProps) {
  return (
    <input
      type="checkbox"
      role="switch"
      className="tavrek-switch"
      aria-label={label}
      aria-checked={checked}
      checked={checked}
      {...useKeptFocus(disabled)}
      onChange={(event) => disabled || onChange(event.target.checked)}
    />
  );
}
