import { isTyping } from "#ui/shell/shortcuts/useKeyboardShortcuts";

/** False for shortcuts of the application, and for keys that belong to a field or a dialog. */
export function isViewKey({ ctrlKey, metaKey, altKey, target }: KeyboardEvent): boolean {
  return !ctrlKey && !metaKey && !altKey && !isTyping(target) && !isInDialog(target);
}

export function isInDialog(target: EventTarget | null): boolean {
  return target instanceof Element && target.closest('[aria-modal="true"]') !== null;
}
