import { type FocusEvent, useEffect, useEffectEvent } from "react";
import { tavrek } from "#ui/bridge";

/**
 * For a field that stores what was typed when it is left; gives its `onBlur`. With another program in front it isn't
 * left, since the user may look up the rest of a number there. In a window that is closed, or that the host hides, it
 * is; browsers also call one hidden that is only covered.
 */
export function useLeave(leave: (isHidden: boolean) => void) {
  const hide = useEffectEvent(() => leave(true));
  useEffect(() => {
    const stopWatching = tavrek.app?.onVisibility((isShown) => isShown || hide());
    addEventListener("pagehide", hide);
    return () => {
      stopWatching?.();
      removeEventListener("pagehide", hide);
    };
  }, []);
  return ({ currentTarget }: FocusEvent) => {
    if (document.activeElement !== currentTarget) leave(false);
  };
}
