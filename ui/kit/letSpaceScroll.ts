import { focusPageIfLost } from "./focusPageIfLost";

/** What Space presses, if its focus doesn't show. */
const UNSEEN = ":is(button, [type=checkbox]):focus:not(:focus-visible)";

/**
 * What was pressed with the pointer keeps the focus, unseen, or gets it back after a question. Space, meant to scroll,
 * would press it once more: it leaves the element instead, and the next one scrolls.
 */
export function letSpaceScroll(): void {
  let unseen: HTMLElement | null = null;
  document.addEventListener("focusin", ({ target }) => {
    // Any key shows the focus, which a window that comes back to the front only gets again.
    if (target !== unseen) unseen = document.querySelector<HTMLElement>(UNSEEN);
  });
  document.addEventListener("focusout", () => {
    if (document.activeElement !== unseen) unseen = null;
  });
  const leave = (event: KeyboardEvent) => {
    if (event.key !== " " || event.target !== unseen) return;
    event.preventDefault();
    unseen?.blur();
    focusPageIfLost();
  };
  document.addEventListener("keydown", leave, true);
}
