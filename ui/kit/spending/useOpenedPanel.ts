import { type RefObject, useLayoutEffect, useRef } from "react";

/**
 * Brings a panel that opens into view and gives it the focus; when it closes with the focus, that goes to
 * `returnFocusTo`. The panel needs `tabIndex={-1}`: it takes the focus itself, since the Enter that opened it
 * may still be held down and must not press a button.
 */
export function useOpenedPanel<Panel extends HTMLElement>(
  returnFocusTo: RefObject<HTMLElement | null>,
): RefObject<Panel | null> {
  const panel = useRef<Panel>(null);
  useLayoutEffect(() => {
    const opened = panel.current;
    opened?.focus({ preventScroll: true });
    opened?.scrollIntoView({ block: "nearest" });
    return () => {
      if (opened?.contains(document.activeElement)) returnFocusTo.current?.focus({ preventScroll: true });
    };
  }, [returnFocusTo]);
  return panel;
}
