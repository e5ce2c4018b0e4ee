import type { KeyboardEvent, MouseEvent } from "react";

/** An `onKeyDownCapture` handler: a held Enter presses or submits once. */
export function ignoreHeldEnter(event: KeyboardEvent): void {
  if (event.key === "Enter" && event.repeat) event.preventDefault();
}

/**
 * Props for a button that acts at once. The second click of a double click does nothing: by then the button may
 * mean the opposite, or be another one that has moved under the pointer.
 */
export const ignoreRepeats = {
  onKeyDownCapture: ignoreHeldEnter,
  onClickCapture(event: MouseEvent): void {
    if (event.detail <= 1) return;
    event.preventDefault();
    event.stopPropagation();
  },
};
