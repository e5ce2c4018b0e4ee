import { focusPageIfLost } from "./focusPageIfLost";

/** Which keys use a control once more. Those that spend are marked, and a closed list chooses another option. */
const usingKeys: readonly (readonly [selector: string, keys: RegExp])[] = [
  ["button, [type=checkbox]", /^ $/],
  ["[data-spends], [data-spends] *", /^Enter$/],
  ["select", /^(Arrow.+|Page.+|Home|End|.)$/],
];

/**
 * What was used with the pointer keeps the focus, unseen, or gets it back after a question. A key that is to scroll the
 * page, or was typed for another program, would use it once more: it leaves the control instead, and the next one scrolls.
 */
export function leaveByKey(): void {
  const usedByPointer = new WeakSet<EventTarget>();
  /** Keeps the focus while another window is in front. */
  let focused: EventTarget | null = null;
  const noteFocus = ({ target }: FocusEvent) => {
    const isReachedByKey = target !== focused && (target as Element).matches(":focus-visible");
    if (target && isReachedByKey) usedByPointer.delete(target);
    focused = target;
  };
  const noteBlur = () => {
    if (document.activeElement !== focused) focused = null;
  };
  /** What browsers do for a screen reader looks the same, but for a first event that counts no press. */
  let isByPointer = false;
  const notePress = ({ target, detail }: MouseEvent) => {
    isByPointer = detail > 0;
    const control = (target as Element).closest("button, input, select");
    if (control && isByPointer) usedByPointer.add(control);
  };
  /** A label passes the focus on, and what a press brings may take it. Keys bring clicks, too, which count no presses. */
  const noteClick = ({ detail }: MouseEvent) => {
    if (isByPointer && detail > 0 && document.activeElement) usedByPointer.add(document.activeElement);
  };
  const leave = (event: KeyboardEvent) => {
    const { target, key, ctrlKey, metaKey } = event;
    if (!(target instanceof HTMLElement) || !usedByPointer.has(target) || ctrlKey || metaKey) return;
    if (!usingKeys.some(([selector, keys]) => target.matches(selector) && keys.test(key))) return;
    event.preventDefault();
    event.stopPropagation();
    target.blur();
    focusPageIfLost();
  };
  document.addEventListener("focusin", noteFocus);
  document.addEventListener("focusout", noteBlur);
  document.addEventListener("mousedown", notePress, true);
  document.addEventListener("click", noteClick);
  document.addEventListener("keydown", leave, true);
}
