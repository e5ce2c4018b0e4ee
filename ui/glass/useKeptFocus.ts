import { type FocusEvent, useState } from "react";

/**
 * Props for a control that keeps the keyboard's focus when it is disabled, as it often is while it works: until the
 * focus moves on, it only says that it is disabled, and its handlers have to do nothing.
 */
export function useKeptFocus(isDisabled: boolean, staysReachable = false) {
  const [hasFocus, setHasFocus] = useState(false);
  const isReachable = hasFocus || staysReachable;
  return {
    disabled: isDisabled && !isReachable,
    "aria-disabled": (isDisabled && isReachable) || undefined,
    onFocus: () => setHasFocus(true),
    // When the whole window loses the focus, the control gets it back later.
    onBlur: ({ currentTarget }: FocusEvent) => setHasFocus(document.activeElement === currentTarget),
  };
}
