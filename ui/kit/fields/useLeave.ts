import { type FocusEvent, useEffect, useEffectEvent } from "react";
import { tavrek } from "#ui/bridge";

/** What each field does when the window is closed or hidden. A page has dozens, and the host one listener for all. */
const fields = new Set<() => void>();
let stopWatching = () => {};

/**
 * For a field that stores what was typed when it is left; gives its `onBlur`. With another program in front it isn't
 * left, since the user may look up the rest of a number there. In a window that is closed, or that the host hides, it
 * is; browsers also call one hidden that is only covered.
 */
export function useLeave(leave: (isHidden: boolean) => void) {
  const hide = useEffectEvent(() => leave(true));
  useEffect(() => {
    if (fields.size === 0) stopWatching = watchWindow();
    fields.add(hide);
    return () => {
      fields.delete(hide);
      if (fields.size === 0) stopWatching();
    };
  }, []);
  return ({ currentTarget }: FocusEvent) => {
    if (document.activeElement !== currentTarget) leave(false);
  };
}

function watchWindow(): () => void {
  const hideAll = () => {
    for (const hide of fields) hide();
  };
  const stopHost = tavrek.app?.onVisibility((isShown) => isShown || hideAll());
  addEventListener("pagehide", hideAll);
  return () => {
    stopHost?.();
    removeEventListener("pagehide", hideAll);
  };
}
