/** Lets the keyboard go on in the page when what had the focus is gone. */
export function focusPageIfLost(): void {
  if (document.activeElement !== document.body) return;
  document.querySelector<HTMLElement>("main")?.focus({ preventScroll: true });
}
