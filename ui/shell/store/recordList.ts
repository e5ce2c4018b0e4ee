export interface ListRules<Item> {
  keyOf(item: Item): string | number;
  /** Milliseconds since the epoch. */
  timeOf(item: Item): number;
  /** The longest list that is shown. */
  max: number;
}

interface Held<Item> {
  item: Item;
  time: number;
  heardAt: number;
}

/** While the window is hidden nothing is read again, so pushes alone would fill the memory for days. */
const HELD_PER_SHOWN = 4;

/** Keeps the newest version of each record, from pushes and from whole lists. */
export class RecordList<Item> {
  readonly #rules: ListRules<Item>;
  #held = new Map<string | number, Held<Item>>();

  constructor(rules: ListRules<Item>) {
    this.#rules = rules;
  }

  /** The version held of the same record. */
  find(item: Item): Item | undefined {
    return this.#held.get(this.#rules.keyOf(item))?.item;
  }

  /** `heardAt` counts questions and pushes alike: the larger is the later. */
  put(item: Item, heardAt: number): void {
    this.#held.set(this.#rules.keyOf(item), { item, time: this.#rules.timeOf(item), heardAt });
  }

  /** Takes a whole list in place of the old one, apart from what was pushed since it was asked for. */
  replace(items: Item[], askedAt: number): Item[] {
    const pushedSince = [...this.#held].filter(([, held]) => held.heardAt > askedAt);
    this.#held = new Map();
    for (const item of items) this.put(item, askedAt);
    for (const [key, pushed] of pushedSince) {
      const listed = this.#held.get(key);
      if (!listed || listed.time <= pushed.time) this.#held.set(key, pushed);
    }
    return this.newest();
  }

  /** Newest first. */
  newest(): Item[] {
    const { max, keyOf } = this.#rules;
    const sorted = [...this.#held.values()].sort((a, b) => b.time - a.time);
    for (const { item } of sorted.slice(HELD_PER_SHOWN * max)) this.#held.delete(keyOf(item));
    return sorted.slice(0, max).map(({ item }) => item);
  }
}
