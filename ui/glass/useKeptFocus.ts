import { type FocusEvent, useState } from "react";

/**
 * Props for a control that keeps the keyboard's focus when it is disabled, as it often is while it works: until the
 * focus moves on, it only says that it is disabled, and its handlers have to do nothing.
 */
export function useKeptFocus(isDisabled: boolean) {
  const [hasFocus, setHasFocus] = useState(false);
  return {
    disabled: isDisabled && !hasFocus,
    "aria-disabled": (isDisabled && hasFocus) || undefined,
    onFocus: () => setHasFocus(true),
    // When the whole window loses the focus, the control gets it back later.
    onBlur: ({ currentTarget }: FocusEvent) => setHasFocus(document.activeElement === currentTarget),
  };
}
