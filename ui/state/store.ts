import { useSyncExternalStore } from "react";

export interface ReadableStore<T> {
  getSnapshot(): T;
  /** Calls the listener after each change, until the returned function is called. */
  subscribe(listener: () => void): () => void;
}

/** An observable value that lives outside of React. */
export class Store<T> implements ReadableStore<T> {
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

  /** Replaces the value; setting the current one again notifies nobody. */
  readonly set = (value: T): void => {
    if (Object.is(value, this.#value)) return;
    this.#value = value;
    for (const listener of [...this.#listeners]) listener();
  };
}

/**
 * The store's value, or the part of it that `select` picks; the component renders when that changes.
 * `select` has to pick or count: a new object or array counts as a change every time.
 */
export function useStore<T>(store: ReadableStore<T>): T;
export function useStore<T, Selected>(store: ReadableStore<T>, select: (value: T) => Selected): Selected;
export function useStore<T>(store: ReadableStore<T>, select: (value: T) => unknown = (value) => value) {
  return useSyncExternalStore(store.subscribe, () => select(store.getSnapshot()));
}
