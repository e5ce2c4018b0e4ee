import { EventEmitter } from "node:events";
import type { DeskItem } from "../wire/messages";

/** Hears what the user answered; null when they declined. */
type OnPress = (text: string | null) => void;

/**
 * What Electron shows outside the pages with the help of the system: tray menu, notifications and dialogs.
 * Here pages draw it, and tests can read and press it. Emits "change".
 */
class Desk extends EventEmitter {
  readonly #items = new Map<string, { item: DeskItem; onPress: OnPress }>();
  #isAnnouncing = false;

  get items(): DeskItem[] {
    return [...this.#items.values()].map(({ item }) => item);
  }

  /** The newest stands last, also when it was there before. */
  show(item: DeskItem, onPress: OnPress = () => {}): void {
    this.#items.delete(item.id);
    this.#items.set(item.id, { item, onPress });
    this.#announce();
  }

  remove(id: string): void {
    if (this.#items.delete(id)) this.#announce();
  }

  press(id: string, text: string | null): void {
    this.#items.get(id)?.onPress(text);
  }

  /** A menu that is made anew changes many items at once. */
  #announce(): void {
    if (this.#isAnnouncing) return;
    this.#isAnnouncing = true;
    setImmediate(() => {
      this.#isAnnouncing = false;
      this.emit("change");
    });
  }
}

export const desk = new Desk();
