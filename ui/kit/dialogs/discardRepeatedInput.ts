const eventTypes = ["mousedown", "click", "keydown"] as const;

/**
 * For the moment at which other controls come under the pointer or get the focus: the rest of a double click or
 * of a held Enter reaches none of them. Ends with the next press.
 */
export function discardRepeatedInput(): void {
  for (const type of eventTypes) window.addEventListener(type, discardIfRepeated, true);
}

function discardIfRepeated(event: MouseEvent | KeyboardEvent): void {
  const isRepeat = "key" in event ? event.repeat && event.key === "Enter" : event.detail > 1;
  if (isRepeat) {
    event.preventDefault();
    event.stopPropagation();
  } else if (event.type !== "click") {
    for (const type of eventTypes) window.removeEventListener(type, discardIfRepeated, true);
  }
}
