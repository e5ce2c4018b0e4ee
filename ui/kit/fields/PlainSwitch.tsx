export interface PlainSwitchProps {
  checked: boolean;
  onChange: (checked: boolean) => void;
  disabled?: boolean;
  label?: string;
}

export function PlainSwitch({ checked, onChange, disabled, label }: PlainSwitchProps) {
  return (
    <input
      type="checkbox"
      role="switch"
      className="tavrek-switch"
      aria-label={label}
      aria-checked={checked}
      checked={checked}
      disabled={disabled}
      onChange={(event) => onChange(event.target.checked)}
    />
  );
}
