import { type KeyboardEvent, useRef, useState } from "react";
import { isInSight } from "./isInSight";
import { blurOnEnter } from "./NumberField";
import { useLeave } from "./useLeave";

export interface TimeInputProps {
  /** "HH:MM" on the 24-hour clock. */
  value: string;
  /** Called at every change to a whole time, and for typed digits once they are left. False shows the stored time again. */
  onChange: (time: string) => unknown;
  disabled?: boolean;
}

export function TimeInput({ value, onChange, disabled }: TimeInputProps) {
  // A stored value comes back later than the next key, and would undo it.
  const [typed, setTyped] = useState<{ time: string; isUnfinished: boolean } | null>(null);
  const lastKey = useRef("");
  const showStored = () => setTyped(null);
  const leave = useLeave(async () => {
    if (typed?.isUnfinished && typed.time) await onChange(typed.time);
    setTyped((newest) => (newest === typed ? null : newest));
  });
  const change = async (time: string) => {
    // The first digit of 11 makes a whole time, too, and trading would begin at once.
    const isUnfinished = time === "" || /^\d$/.test(lastKey.current);
    setTyped({ time, isUnfinished });
    if (!isUnfinished && (await onChange(time)) === false) showStored();
  };
  return (
    <input
      type="time"
      className="tavrek-input tavrek-num"
      value={typed?.time ?? value}
      disabled={disabled}
      onChange={({ target }) => change(target.value)}
      // While another program is in front, only an unfinished time waits for the rest.
      onBlur={typed?.isUnfinished ? leave : showStored}
      onKeyDown={(event) => {
        lastKey.current = event.key;
        leaveUnseen(event);
        blurOnEnter(event);
      }}
    />
  );
}

/** Whoever has scrolled on presses an arrow key to scroll, not to change the time. */
function leaveUnseen(event: KeyboardEvent<HTMLInputElement>): void {
  if (!event.key.startsWith("Arrow") || isInSight(event.currentTarget)) return;
  event.preventDefault();
  event.currentTarget.blur();
}
