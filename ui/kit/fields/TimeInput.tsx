import { useState } from "react";

export interface TimeInputProps {
  /** "HH:MM" on the 24-hour clock. */
  value: string;
  /** Called at every change that leaves a whole time. Resolving to false shows the stored time again. */
  onChange: (time: string) => unknown;
  disabled?: boolean;
}

export function TimeInput({ value, onChange, disabled }: TimeInputProps) {
  // A stored value comes back later than the next key, and would undo it.
  const [typed, setTyped] = useState<string | null>(null);
  return (
    <input
      type="time"
      className="tavrek-input tavrek-num"
      value={typed ?? value}
      disabled={disabled}
      onChange={async ({ target }) => {
        setTyped(target.value);
        if (target.value !== "" && (await onChange(target.value)) === false) setTyped(null);
      }}
      onBlur={() => setTyped(null)}
    />
  );
}
