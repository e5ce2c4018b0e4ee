import type { LogEntry } from "#model/logs/logEntry";
import { tavrek } from "#ui/bridge";
import { createBatch } from "./createBatch";
import { type Followed, Published } from "./published";

const TAIL_LINES = 500;
const MAX_LINES = 1000;

/** The newest log lines, oldest first. They live apart, since few components want to render for each. */
export class LogLines implements Followed<LogEntry[]> {
  readonly #lines = new Published<LogEntry[]>([]);
  #unshown: LogEntry[] = [];
  readonly #batch = createBatch(() => this.#show(this.#takeHeard()));
  #endSubscription = () => {};

  readonly getSnapshot = this.#lines.getSnapshot;
  readonly subscribe = this.#lines.subscribe;

  start(): void {
    void this.#loadTail();
    this.#endSubscription = tavrek.logs.onAppend((line) => {
      this.#unshown.push(line);
      this.#batch.schedule();
    });
  }

  stop(): void {
    this.#endSubscription();
    this.#batch.cancel();
  }

  async #loadTail(): Promise<void> {
    try {
      const tail = await tavrek.logs.tail(TAIL_LINES);
      this.#show(joinTail(tail, this.#takeHeard()));
    } catch {
      // New lines still come.
    }
  }

  #takeHeard(): LogEntry[] {
    const heard = [...this.getSnapshot(), ...this.#unshown];
    this.#unshown = [];
    return heard;
  }

  #show(lines: LogEntry[]): void {
    this.#lines.publish(lines.slice(-MAX_LINES));
  }
}

/** Lines that came while the tail was on its way may be in it too. */
function joinTail(tail: LogEntry[], heard: LogEntry[]): LogEntry[] {
  const known = new Set(tail.map((line) => JSON.stringify(line)));
  return [...tail, ...heard.filter((line) => !known.has(JSON.stringify(line)))];
}
