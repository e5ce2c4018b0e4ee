/** The seconds that a view has been shown, and delays that count only those. */
export class SceneClock {
  time = 0;
  readonly #timers: { at: number; run: () => void }[] = [];

  later(delay: number, run: () => void): void {
    this.#timers.push({ at: this.time + delay, run });
  }

  /** Runs what has become due, the last added first. What that adds waits for the next step. */
  advance(dt: number): void {
    this.time += dt;
    for (let index = this.#timers.length - 1; index >= 0; index--) {
      const timer = this.#timers[index];
      if (!timer || timer.at > this.time) continue;
      this.#timers.splice(index, 1);
      timer.run();
    }
  }
}
