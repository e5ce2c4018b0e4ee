/** Gives the time and wakes the scheduler; tests bring a clock that they move by hand. */
export interface Clock {
  /** Milliseconds since the epoch. */
  now(): number;
  /** Replaces the call asked for before. */
  callAt(at: number, wake: () => void): void;
}

interface Task {
  at: number;
  run: () => void;
}

/** A task that plans itself again after less than this would keep the engine from doing anything else. */
const SHORTEST_PAUSE_MS = 50;
/** Instead of a pause that is no number, such as one from a damaged setting. */
const DEFAULT_PAUSE_MS = 1000;

/** Runs tasks in the order of their moments; one that fails doesn't stop the others. */
export class Scheduler {
  readonly #clock: Clock;
  readonly #reportFailure: (error: unknown) => void;
  readonly #tasks: Task[] = [];
  #lastNow = Number.NEGATIVE_INFINITY;

  constructor(clock: Clock, reportFailure: (error: unknown) => void) {
    this.#clock = clock;
    this.#reportFailure = reportFailure;
  }

  after(pauseMs: number, run: () => void): void {
    const usedMs = Number.isNaN(pauseMs) ? DEFAULT_PAUSE_MS : Math.max(SHORTEST_PAUSE_MS, pauseMs);
    const task = { at: this.#now() + usedMs, run };
    const later = this.#tasks.findIndex((other) => other.at > task.at);
    this.#tasks.splice(later < 0 ? this.#tasks.length : later, 0, task);
    if (this.#tasks[0] === task) this.#wakeForNext();
  }

  every(period: number | (() => number), run: () => void): void {
    const planNext = () => {
      this.after(typeof period === "number" ? period : period(), () => {
        try {
          run();
        } finally {
          // Planned before, one that takes longer than its period would leave no time for anything else.
          planNext();
        }
      });
    };
    planNext();
  }

  /** When the clock is set back, the plans go along: everything would else stand still until it has caught up. */
  #now(): number {
    const now = this.#clock.now();
    const setBackMs = this.#lastNow - now;
    if (setBackMs > 0) for (const task of this.#tasks) task.at -= setBackMs;
    this.#lastNow = now;
    return now;
  }

  #wakeForNext(): void {
    const next = this.#tasks[0];
    if (next) this.#clock.callAt(next.at, () => this.#runDue());
  }

  #runDue(): void {
    // What falls due meanwhile waits until requests had their turn.
    const now = this.#now();
    for (let next = this.#tasks[0]; next && next.at <= now; next = this.#tasks[0]) {
      this.#tasks.shift();
      try {
        next.run();
      } catch (error) {
        this.#reportFailure(error);
      }
    }
    this.#wakeForNext();
  }
}
