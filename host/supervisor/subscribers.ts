/** Functions that are called with the same values, in the order in which they subscribed. */
export class Subscribers<Args extends unknown[]> {
  #entries: { handler: (...args: Args) => void }[] = [];

  /** Returns the function that removes this subscriber again. */
  readonly add = (handler: (...args: Args) => void): (() => void) => {
    const entry = { handler };
    this.#entries = [...this.#entries, entry];
    return () => {
      this.#entries = this.#entries.filter((other) => other !== entry);
    };
  };

  /** A subscriber that throws must not keep the values from the others, nor the engine from its restart. */
  emit(...args: Args): void {
    for (const { handler } of this.#entries) {
      try {
        handler(...args);
      } catch (error) {
        console.error("a subscriber of the trading engine failed:", error);
      }
    }
  }
}
