import { type RefObject, useEffectEvent, useLayoutEffect, useRef } from "react";
import { discardRepeatedInput } from "../ignoreRepeats";

/** TypeScript doesn't know `container` yet: only the column that holds the panel moves, not the page too. */
const JUST_INTO_VIEW: ScrollIntoViewOptions & { container: "nearest" } = {
  block: "nearest",
  container: "nearest",
};

/**
 * Brings a panel that opens into view and gives it the focus; when it closes with the focus, that goes to
 * `returnFocusTo`. Escape closes it. The panel needs `tabIndex={-1}`: it takes the focus itself, since the Enter that
 * opened it may still be held down and must not press a button.
 */
export function useOpenedPanel<Panel extends HTMLElement>(
  returnFocusTo: RefObject<HTMLElement | null>,
  onClose: () => void,
): RefObject<Panel | null> {
  const panel = useRef<Panel>(null);
  const closeOnEscape = useEffectEvent(({ key, isComposing }: KeyboardEvent) => {
    if (key === "Escape" && !isComposing) onClose();
  });
  useLayoutEffect(() => {
    const opened = panel.current;
    if (!opened) return;
    // Its buttons come under a pointer that may still be pressing what opened it.
    discardRepeatedInput();
    focusInView(opened);
    // Its figures may come later than the panel, and push its buttons out of view.
    const buttons = opened.querySelector(".tavrek-actions");
    const growth = new ResizeObserver(() => {
      if (opened.contains(document.activeElement)) buttons?.scrollIntoView(JUST_INTO_VIEW);
    });
    growth.observe(opened);
    const listen = (event: KeyboardEvent) => closeOnEscape(event);
    opened.addEventListener("keydown", listen);
    return () => {
      growth.disconnect();
      opened.removeEventListener("keydown", listen);
      if (opened.contains(document.activeElement)) focusInView(returnFocusTo.current);
    };
  }, [returnFocusTo]);
  return panel;
}

function focusInView(element: HTMLElement | null): void {
  element?.focus({ preventScroll: true });
  element?.scrollIntoView(JUST_INTO_VIEW);
}
