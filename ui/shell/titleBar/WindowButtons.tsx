/*
 * Draws the minimize, maximize and close buttons, which hand their clicks to the host. The middle
 * one takes its icon and label from the window's real state as the host reports it, not from the
 * click, so it also follows changes made by other means.
 */
import { Copy, Minus, Square, X } from "lucide-react";
import { useEffect, useState } from "react";
import { tavrek } from "#ui/bridge";

export function WindowButtons() {
  const isMaximized = useIsMaximized();
  const SizeIcon = isMaximized ? Copy : Square;
  const sizeLabel = isMaximized ? "Restore" : "Maximize";
  return (
    <div className="tavrek-winbuttons">
      <button type="button" aria-label="Minimize" onClick={() => tavrek.window.minimize()}>
        <Minus className="tavrek-icon" aria-hidden />
      </button>
      <button type="button" aria-label={sizeLabel} onClick={() => tavrek.window.maximize()}>
        <SizeIcon className="tavrek-icon tavrek-icon-sm" aria-hidden />
      </button>
      <button type="button" aria-label="Close" onClick={() => tavrek.window.close()}>
        <X className="tavrek-icon" aria-hidden />
      </button>
    </div>
  );
}

/**
 * Combines a single request for the present state with a subscription to later changes.
 */
function useIsMaximized(): boolean {
  const [isMaximized, setIsMaximized] = useState(false);

  useEffect(() => {
    // Goes false once a change has been reported or the component is gone. If the window is
    // maximized while the request is under way, the event sets true, and a late reply of false is
    // dropped instead of overwriting it.
    let isReplyCurrent = true;
    const onChange = (maximized: boolean) => {
      isReplyCurrent = false;
      setIsMaximized(maximized);
    };
    tavrek.window.isMaximized().then((reply) => isReplyCurrent && setIsMaximized(reply), ignore);
    const unsubscribe = tavrek.window.onMaximizeChange(onChange);
    return () => {
      isReplyCurrent = false;
      unsubscribe();
    };
  }, []);

  return isMaximized;
}

/** Without a reply the button reads "Maximize"; the host toggles either way. */
function ignore(): void {}
