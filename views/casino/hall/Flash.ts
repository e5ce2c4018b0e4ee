/** A level that is set by an event and then falls evenly to 0. */
export class Flash {
  level = 0;
  readonly #fallPerSecond: number;

  constructor(fallPerSecond: number) {
    this.#fallPerSecond = fallPerSecond;
  }

  fire(level = 1): void {
    this.level = level;
  }

  /** Returns the new level. */
  fade(dt: number): number {
    this.level = Math.max(0, this.level - this.#fallPerSecond * dt);
    return this.level;
  }
}
