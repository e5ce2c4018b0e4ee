/** Functions that are told the same news, in the order in which they came. */
export class Subscribers<News extends unknown[]> {
  private entries: { handler: (...news: News) => void }[] = [];

  /** Returns the function that removes this subscriber again. */
  readonly add = (handler: (...news: News) => void): (() => void) => {
    const entry = { handler };
    this.entries = [...this.entries, entry];
    return () => {
      this.entries = this.entries.filter((other) => other !== entry);
    };
  };

  /** A subscriber that throws must not keep the news from the others, nor the engine from its restart. */
  tell(...news: News): void {
    for (const { handler } of this.entries) {
      try {
        handler(...news);
      } catch (error) {
        console.error("a subscriber of the trading engine failed:", error);
      }
    }
  }
}
