import type { ComponentProps } from "react";
import { useKeptFocus } from "./useKeptFocus";

export interface PlainButtonProps
  extends Omit<ComponentProps<"button">, "aria-disabled" | "onFocus" | "onBlur"> {
  /** The keyboard can go to it while it is disabled, which will soon be over. */
  staysReachable?: boolean;
}

/** What all kinds of buttons are made of: it keeps the keyboard's focus while it is disabled. */
export function PlainButton({
  disabled = false,
  staysReachable,
  onClick,
  onKeyDown,
  ...attributes
}: PlainButtonProps) {
  return (
    <button
      type="button"
      {...attributes}
      {...useKeptFocus(disabled, staysReachable)}
      // Neither does a submit button submit.
      onClick={disabled ? (event) => event.preventDefault() : onClick}
      onKeyDown={(event) => {
        // With the focus kept, a held Enter would start the work anew each time that it is done.
        if (event.key === "Enter" && event.repeat) event.preventDefault();
        onKeyDown?.(event);
      }}
    />
  );
}
