/** The side of a published value that components see. */
export interface Followed<T> {
  getSnapshot(): T;
  /** Calls back after each change until the returned function is called. */
  subscribe(listener: () => void): () => void;
}

/** A value that lives outside of React and tells who follows it when another takes its place. */
export class Published<T> implements Followed<T> {
  #value: T;
  readonly #listeners = new Set<() => void>();

  constructor(value: T) {
    this.#value = value;
  }

  readonly getSnapshot = (): T => this.#value;

  readonly subscribe = (listener: () => void): (() => void) => {
    this.#listeners.add(listener);
    return () => void this.#listeners.delete(listener);
  };

  publish(value: T): void {
    this.#value = value;
    for (const listener of [...this.#listeners]) listener();
  }
}
