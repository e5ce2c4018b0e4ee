/**
 * What was used with the pointer keeps the focus, unseen, so a key that is to scroll the page would use it once more: it
 * leaves the element instead, and the next one scrolls.
 */
export function leaveByKey(element: HTMLElement, keys: RegExp, options: { signal: AbortSignal }): void {
  let isByPointer = false;
  const use = () => {
    isByPointer = true;
  };
  /** What a press on its label brings. Keys bring clicks, too, which count no presses. */
  const pressLabel = ({ detail }: MouseEvent) => {
    isByPointer ||= detail > 0;
  };
  /** A window behind another one has left nothing. */
  const leaveFocus = ({ target }: Event) => {
    isByPointer &&= target === document.activeElement;
  };
  /** Tab has just brought the focus here, after a press that gave none. */
  const reachByTab = ({ key }: KeyboardEvent) => {
    isByPointer &&= key !== "Tab";
  };
  element.addEventListener("pointerdown", use, options);
  element.addEventListener("click", pressLabel, options);
  element.addEventListener("focusout", leaveFocus, options);
  element.addEventListener("keyup", reachByTab, options);
  const leave = (event: KeyboardEvent) => {
    if (!isByPointer || event.ctrlKey || event.metaKey || !keys.test(event.key)) return;
    event.preventDefault();
    (event.target as HTMLElement).blur();
  };
  element.addEventListener("keydown", leave, options);
}
