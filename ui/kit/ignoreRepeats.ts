import type * as React from "react";

const eventTypes = ["mousedown", "click", "keydown"] as const;

/** An `onKeyDownCapture` handler: a held Enter presses or submits once. */
export function ignoreHeldEnter(event: React.KeyboardEvent): void {
  if (isRepeat(event)) event.preventDefault();
}

/**
 * Props for a button that acts at once. The second click of a double click does nothing: by then the button may
 * mean the opposite, or be another one that has moved under the pointer.
 */
export const ignoreRepeats = {
  onKeyDownCapture: ignoreHeldEnter,
  onClickCapture(event: React.MouseEvent): void {
    if (isRepeat(event)) discard(event);
  },
};

/**
 * For the moment at which other controls come under the pointer or get the focus: the rest of a double click or
 * of a held Enter reaches none of them. Ends with the next press.
 */
export function discardRepeatedInput(): void {
  for (const type of eventTypes) window.addEventListener(type, discardUntilNextPress, true);
}

function discardUntilNextPress(event: MouseEvent | KeyboardEvent): void {
  if (isRepeat(event)) {
    discard(event);
  } else if (event.type !== "click") {
    for (const type of eventTypes) window.removeEventListener(type, discardUntilNextPress, true);
  }
}

/** A held Enter, or any click of a series but the first. */
function isRepeat(event: { key: string; repeat: boolean } | { detail: number }): boolean {
  return "key" in event ? event.repeat && event.key === "Enter" : event.detail > 1;
}

function discard(event: Event | React.SyntheticEvent): void {
  event.preventDefault();
  event.stopPropagation();
}
