import { type KeyboardEvent, useRef, useState } from "react";
import { blurOnEnter } from "./blurOnEnter";
import { isInSight } from "./isInSight";
import { useLeave } from "./useLeave";

export interface TimeInputProps {
  /** "HH:MM" on the 24-hour clock. */
  value: string;
  /** Called once the field is left, and at once when a tool has set it whole. False shows the stored time again. */
  onChange: (time: string) => unknown;
  disabled?: boolean;
}

export function TimeInput({ value, onChange, disabled }: TimeInputProps) {
  // A stored value comes back later than the next key, and would undo it.
  const [typed, setTyped] = useState<{ time: string; isUnfinished: boolean } | null>(null);
  const isByHand = useRef(false);
  const noteHand = () => {
    isByHand.current = true;
  };
  const showStored = () => setTyped(null);
  const leave = useLeave(async () => {
    if (typed?.isUnfinished && typed.time) await onChange(typed.time);
    setTyped((newest) => (newest === typed ? null : newest));
  });
  const change = async (time: string) => {
    // A hand sets it part by part, and on its way from 9 PM to 3 PM trading would begin at 3 AM.
    const isUnfinished = time === "" || isByHand.current;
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
      onMouseDown={noteHand}
      onKeyDown={(event) => {
        noteHand();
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
