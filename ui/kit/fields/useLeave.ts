import { type FocusEvent, useEffect, useEffectEvent } from "react";
import { onWindowVisibilityChange } from "../windowVisibility";

/**
 * For a field that stores what was typed when it is left; gives its `onBlur`. With another program in front it isn't
 * left, since the user may look up the rest of a number there. In a window that is closed or hidden it is.
 */
export function useLeave(leave: (isHidden: boolean) => void) {
  const hide = useEffectEvent(() => leave(true));
  useEffect(() => {
    const stopWatching = onWindowVisibilityChange((isVisible) => isVisible || hide());
    addEventListener("pagehide", hide);
    return () => {
      stopWatching();
      removeEventListener("pagehide", hide);
    };
  }, []);
  return ({ currentTarget }: FocusEvent) => {
    if (document.activeElement !== currentTarget) leave(false);
  };
}
