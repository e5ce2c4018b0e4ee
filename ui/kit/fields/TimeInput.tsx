import { type KeyboardEvent, useState } from "react";
import { isInSight } from "./isInSight";
import { useLeave } from "./useLeave";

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
  const showStored = () => setTyped(null);
  const leave = useLeave(showStored);
  return (
    <input
      type="time"
      className="tavrek-input tavrek-num"
      value={typed ?? value}
      disabled={disabled}
      onChange={async ({ target }) => {
        setTyped(target.value);
        if (target.value !== "" && (await onChange(target.value)) === false) showStored();
      }}
      // While another program is in front, only half a time waits for the rest.
      onBlur={typed === "" ? leave : showStored}
      onKeyDown={leaveUnseen}
    />
  );
}

/** Whoever has scrolled on presses an arrow key to scroll, not to change the time. */
function leaveUnseen(event: KeyboardEvent<HTMLInputElement>): void {
  if (!event.key.startsWith("Arrow") || isInSight(event.currentTarget)) return;
  event.preventDefault();
  event.currentTarget.blur();
}
