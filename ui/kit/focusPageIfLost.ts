/** Moves the focus to the page when the focused element has been removed; to the topmost dialog while one covers it. */
export function focusPageIfLost(): void {
  if (document.activeElement !== document.body) return;
  const dialogs = [...document.querySelectorAll<HTMLElement>('[aria-modal="true"]')];
  (dialogs.at(-1) ?? document.querySelector<HTMLElement>("main"))?.focus({ preventScroll: true });
}
