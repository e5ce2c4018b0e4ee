import { isInSight } from "./fields/isInSight";
import { focusPageIfLost } from "./focusPageIfLost";

/** Which keys use a control once more. What spends is marked, and a closed list chooses another option. */
const usingKeys: readonly (readonly [selector: string, keys: RegExp])[] = [
  ["button", /^ $/],
  ["[data-spends], [type=checkbox]", /^( |Enter)$/],
  ["select", /^(Arrow.+|Page.+|Home|End|.)$/],
];

/** The browser's own search gives the focus to what it has found, just after the window has got it back. */
const FINDING_MS = 100;

/**
 * What was used with the pointer keeps the focus, unseen, or gets it back after a question. A key that is to scroll the
 * page, or was typed for another program, would use it once more: it leaves the control instead, and the next one scrolls.
 * So does one that meets a control out of sight, however that got the focus.
 */
export function leaveByKey(): void {
  const unmeant = new WeakSet<EventTarget>();
  /** Keeps the focus while another window is in front. */
  let focused: EventTarget | null = null;
  let windowFocusedAtMs = Number.NEGATIVE_INFINITY;
  /** What browsers do for a screen reader looks the same, but for a first event that counts no press. */
  let isByPointer = false;

  const noteWindowFocus = () => {
    windowFocusedAtMs = performance.now();
  };
  const noteFocus = ({ target }: FocusEvent) => {
    const isFound = target !== focused && performance.now() - windowFocusedAtMs < FINDING_MS;
    if (target && isFound) unmeant.add(target);
    focused = target;
  };
  const noteBlur = () => {
    if (document.activeElement !== focused) focused = null;
  };
  const notePress = ({ target, detail }: MouseEvent) => {
    isByPointer = detail > 0;
    const control = (target as Element).closest("button, input, select");
    if (control && isByPointer) unmeant.add(control);
  };
  /** A label passes the focus on, and what a press brings may take it. Keys bring clicks, too, which count no presses. */
  const noteClick = ({ detail }: MouseEvent) => {
    if (isByPointer && detail > 0 && document.activeElement) unmeant.add(document.activeElement);
  };
  const noteKey = ({ key, target }: KeyboardEvent) => {
    if (key === "Tab" && target) unmeant.delete(target);
  };
  const leave = (event: KeyboardEvent) => {
    const { target, key, ctrlKey, metaKey } = event;
    if (!(target instanceof HTMLElement) || ctrlKey || metaKey) return;
    if (!usingKeys.some(([selector, keys]) => target.matches(selector) && keys.test(key))) return;
    if (!unmeant.has(target) && isInSight(target)) return;
    event.preventDefault();
    event.stopPropagation();
    unmeant.delete(target);
    target.blur();
    focusPageIfLost();
  };
  window.addEventListener("focus", noteWindowFocus);
  document.addEventListener("focusin", noteFocus);
  document.addEventListener("focusout", noteBlur);
  document.addEventListener("mousedown", notePress, true);
  document.addEventListener("click", noteClick);
  document.addEventListener("keyup", noteKey);
  document.addEventListener("keydown", leave, true);
}
