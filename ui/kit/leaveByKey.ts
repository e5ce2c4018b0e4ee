import { focusPageIfLost } from "./focusPageIfLost";

/** Which keys use a control once more. A closed list chooses another option by them. */
const usingKeys: readonly (readonly [selector: string, keys: RegExp])[] = [
  ["button, [type=checkbox]", /^( |Enter)$/],
  ["select", /^(Arrow.+|Page.+|Home|End|.)$/],
];

/**
 * What was used with the pointer keeps the focus, unseen, or gets it back after a question. A key that is to scroll the
 * page, or was typed for another program, would use it once more: it leaves the control instead, and the next one scrolls.
 */
export function leaveByKey(): void {
  let unseen: Element | null = null;
  const noteFocus = ({ target }: Event) => {
    // Any key shows the focus, which a window that comes back to the front only gets again.
    if (target !== unseen) unseen = document.querySelector(":focus:not(:focus-visible)");
  };
  /** The keyboard may have brought the focus here before. Keys bring clicks, too, which count no presses. */
  const notePress = ({ detail }: MouseEvent) => {
    if (detail > 0) unseen = document.activeElement;
  };
  const forget = () => {
    if (document.activeElement !== unseen) unseen = null;
  };
  const leave = (event: KeyboardEvent) => {
    const { target, key, ctrlKey, metaKey } = event;
    if (!(target instanceof HTMLElement) || target !== unseen || ctrlKey || metaKey) return;
    if (!usingKeys.some(([selector, keys]) => target.matches(selector) && keys.test(key))) return;
    event.preventDefault();
    event.stopPropagation();
    target.blur();
    focusPageIfLost();
  };
  document.addEventListener("focusin", noteFocus);
  document.addEventListener("click", notePress, true);
  document.addEventListener("focusout", forget);
  document.addEventListener("keydown", leave, true);
}
