/** Holds the newest `capacity` items; one more pushes the oldest out. */
export class RingBuffer<T> {
  readonly #capacity: number;
  #slots: T[] = [];
  /** Where the next item goes. */
  #position = 0;

  constructor(capacity: number) {
    this.#capacity = capacity;
  }

  get count(): number {
    return this.#slots.length;
  }

  push(item: T): void {
    this.#slots[this.#position] = item;
    this.#position = (this.#position + 1) % this.#capacity;
  }

  /** Oldest first. */
  each(visit: (item: T) => void): void {
    const oldest = this.count === this.#capacity ? this.#position : 0;
    this.#slots.slice(oldest).forEach(visit);
    this.#slots.slice(0, oldest).forEach(visit);
  }

  clear(): void {
    this.#slots = [];
    this.#position = 0;
  }
}
