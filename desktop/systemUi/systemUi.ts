import { EventEmitter } from "node:events";
import type { SystemUiItem } from "../ipc/messages";

/** Receives the user's answer; null when they cancelled. */
type OnPress = (text: string | null) => void;

/**
 * What Electron shows outside the pages with the help of the system: tray menu, notifications and dialogs.
 * Here pages draw it, and tests can read and press it. Emits "change".
 */
class SystemUi extends EventEmitter {
  readonly #items = new Map<string, { item: SystemUiItem; onPress: OnPress }>();
  #isChangeScheduled = false;

  get items(): SystemUiItem[] {
    return [...this.#items.values()].map(({ item }) => item);
  }

  /** Adds the item at the end, or moves it there. */
  show(item: SystemUiItem, onPress: OnPress = () => {}): void {
    this.#items.delete(item.id);
    this.#items.set(item.id, { item, onPress });
    this.#scheduleChange();
  }

  remove(id: string): void {
    if (this.#items.delete(id)) this.#scheduleChange();
  }

  press(id: string, text: string | null): void {
    this.#items.get(id)?.onPress(text);
  }

  /** One event for many changes, as when a menu is rebuilt. */
  #scheduleChange(): void {
    if (this.#isChangeScheduled) return;
    this.#isChangeScheduled = true;
    setImmediate(() => {
      this.#isChangeScheduled = false;
      this.emit("change");
    });
  }
}

export const systemUi = new SystemUi();
