import type { KeyboardEvent } from "react";

/** Ends the field, so that no form around it is saved half filled in. Within a word, Enter only chooses its characters. */
export function blurOnEnter(event: KeyboardEvent): void {
  const isEnter = event.key === "Enter" && !event.nativeEvent.isComposing;
  if (!isEnter || !(event.target instanceof HTMLInputElement)) return;
  event.preventDefault();
  event.target.blur();
}
