import type { LogEntry } from "#model/logs/logEntry";
import { tavrek } from "#ui/bridge";
import { type ReadableStore, Store } from "#ui/state/store";
import { createBatch } from "./createBatch";

const TAIL_LINES = 500;
const MAX_LINES = 1000;

/** The newest log lines, oldest first. They live apart, since few components want to render for each. */
export class LogLines implements ReadableStore<LogEntry[]> {
  readonly #lines = new Store<LogEntry[]>([]);
  #pending: LogEntry[] = [];
  readonly #batch = createBatch(() => this.#show(this.#drainPending()));
  #unsubscribe = () => {};

  readonly getSnapshot = this.#lines.getSnapshot;
  readonly subscribe = this.#lines.subscribe;

  start(): void {
    void this.#loadTail();
    this.#unsubscribe = tavrek.logs.onAppend((line) => {
      this.#pending.push(line);
      this.#batch.schedule();
    });
  }

  stop(): void {
    this.#unsubscribe();
    this.#batch.cancel();
  }

  /** Empties the host's lines first: those pushed until it answers are gone there too. */
  async clear(): Promise<void> {
    await tavrek.logs.clear();
    this.#pending = [];
    this.#show([]);
  }

  async #loadTail(): Promise<void> {
    try {
      const tail = await tavrek.logs.tail(TAIL_LINES);
      this.#show(joinTail(tail, this.#drainPending()));
    } catch {
      // New lines still come.
    }
  }

  #drainPending(): LogEntry[] {
    const received = [...this.getSnapshot(), ...this.#pending];
    this.#pending = [];
    return received;
  }

  #show(lines: LogEntry[]): void {
    this.#lines.set(lines.slice(-MAX_LINES));
  }
}

/** Lines that came while the tail was on its way may be in it too. */
function joinTail(tail: LogEntry[], received: LogEntry[]): LogEntry[] {
  const known = new Set(tail.map((line) => JSON.stringify(line)));
  return [...tail, ...received.filter((line) => !known.has(JSON.stringify(line)))];
}
