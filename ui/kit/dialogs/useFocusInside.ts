import { type RefObject, useEffect, useState } from "react";
import { focusPageIfLost } from "../focusPageIfLost";

const FOCUSABLE =
  ":is(a[href], button, input, select, textarea, summary, [contenteditable], [tabindex]):not(:disabled)";

/** Elements that keep the focus, the topmost last. */
const holders: HTMLElement[] = [];

/**
 * While the component is shown, the focus stays in the element; afterwards it goes back to where it was.
 * The element needs `tabIndex={-1}`: it takes the focus itself unless something in it has it already.
 */
export function useFocusInside(element: RefObject<HTMLElement | null>): void {
  // Read while rendering: afterwards a field in the element may have the focus already.
  const [before] = useState(() => document.activeElement);
  useEffect(() => {
    const holder = element.current;
    if (!holder) return;
    // A dialog that replaces another was opened by a button that is gone; the other has just given the focus back.
    const opener = before?.isConnected ? before : document.activeElement;
    if (!holder.contains(document.activeElement)) holder.focus({ preventScroll: true });
    holders.push(holder);
    // A field left with Enter, or a button that is gone, drops the focus. Tab goes on from there.
    let lastFocused = document.activeElement;
    const rememberFocus = () => {
      lastFocused = document.activeElement;
    };
    const keepInside = (event: KeyboardEvent) => {
      if (event.key !== "Tab" || !holdsFocus(holder)) return;
      const { activeElement, body } = document;
      wrapFocus(holder, activeElement === body ? lastFocused : activeElement, event);
    };
    holder.addEventListener("focusin", rememberFocus);
    document.addEventListener("keydown", keepInside);
    return () => {
      holder.removeEventListener("focusin", rememberFocus);
      document.removeEventListener("keydown", keepInside);
      const place = holders.indexOf(holder);
      holders.splice(place, 1);
      // A dialog that has opened over this one keeps the focus.
      if (holders.slice(place).some((above) => above.contains(document.activeElement))) return;
      if (opener instanceof HTMLElement) opener.focus({ preventScroll: true });
      focusPageIfLost();
    };
  }, [element, before]);
}

/** Whether no other dialog lies over this one. */
export function holdsFocus(element: HTMLElement | null): boolean {
  return element !== null && holders.at(-1) === element;
}

/** Leaves Tab to the browser except at the ends. */
function wrapFocus(holder: HTMLElement, current: Element | null, event: KeyboardEvent): void {
  const stops = [...holder.querySelectorAll<HTMLElement>(FOCUSABLE)].filter((stop) => stop.tabIndex >= 0);
  const direction = event.shiftKey ? Node.DOCUMENT_POSITION_PRECEDING : Node.DOCUMENT_POSITION_FOLLOWING;
  const isInside = current !== null && current !== holder && holder.contains(current);
  if (isInside && stops.some((stop) => current.compareDocumentPosition(stop) & direction)) return;
  event.preventDefault();
  stops.at(event.shiftKey ? -1 : 0)?.focus();
}
