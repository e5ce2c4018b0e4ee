export interface ListRules<Item> {
  keyOf(item: Item): string | number;
  /** Milliseconds since the epoch. */
  timeOf(item: Item): number;
  /** The longest list that is shown. */
  max: number;
}

interface Entry<Item> {
  item: Item;
  time: number;
  sequence: number;
}

/** While the window is hidden nothing is read again, so pushes alone would fill the memory for days. */
const STORED_PER_SHOWN = 4;

/** Keeps the newest version of each record, from pushes and from whole lists. */
export class RecordList<Item> {
  readonly #rules: ListRules<Item>;
  #entries = new Map<string | number, Entry<Item>>();

  constructor(rules: ListRules<Item>) {
    this.#rules = rules;
  }

  /** The stored version of the same record. */
  find(item: Item): Item | undefined {
    return this.#entries.get(this.#rules.keyOf(item))?.item;
  }

  /** `sequence` numbers requests and pushes in the order in which they happened. */
  put(item: Item, sequence: number): void {
    this.#entries.set(this.#rules.keyOf(item), { item, time: this.#rules.timeOf(item), sequence });
  }

  /** Replaces the list, keeping what was pushed after the request for it was sent. */
  replace(items: Item[], requestSequence: number): Item[] {
    const pushedSince = [...this.#entries].filter(([, entry]) => entry.sequence > requestSequence);
    this.#entries = new Map();
    for (const item of items) this.put(item, requestSequence);
    for (const [key, pushed] of pushedSince) {
      const listed = this.#entries.get(key);
      if (!listed || listed.time <= pushed.time) this.#entries.set(key, pushed);
    }
    return this.newest();
  }

  /** Newest first. */
  newest(): Item[] {
    const { max, keyOf } = this.#rules;
    const sorted = [...this.#entries.values()].sort((a, b) => b.time - a.time);
    for (const { item } of sorted.slice(STORED_PER_SHOWN * max)) this.#entries.delete(keyOf(item));
    return sorted.slice(0, max).map(({ item }) => item);
  }
}
