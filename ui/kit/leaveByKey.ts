/**
 * What was used with the pointer keeps the focus, unseen, so a key that is to scroll the page would use it once more: it
 * leaves the element instead, and the next one scrolls.
 */
export function leaveByKey(element: HTMLElement, keys: RegExp, options: { signal: AbortSignal }): void {
  let isByPointer = false;
  const follow = ({ type }: Event) => {
    isByPointer = type === "pointerdown";
  };
  element.addEventListener("pointerdown", follow, options);
  element.addEventListener("focusout", follow, options);
  const leave = (event: KeyboardEvent) => {
    if (!isByPointer || event.ctrlKey || event.metaKey || !keys.test(event.key)) return;
    event.preventDefault();
    (event.target as HTMLElement).blur();
  };
  element.addEventListener("keydown", leave, options);
}
