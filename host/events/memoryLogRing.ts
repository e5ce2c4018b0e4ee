/*
 * Keeps the newest 5000 log entries in memory, oldest first.
 */
import type { LogEntry } from "#model/logs/logEntry";
import type { LogRing } from "../hostServices";

const LOG_RING_SIZE = 5000;
const DEFAULT_TAIL = 500;

export class MemoryLogRing implements LogRing {
  #entries: LogEntry[] = [];

  append(entry: LogEntry): void {
    this.#entries.push(entry);
    if (this.#entries.length > LOG_RING_SIZE) this.#entries.shift();
  }

  tail(count?: number): LogEntry[] {
    // A count of 0 also means 500, since slice(-0) would return the whole list.
    return this.#entries.slice(-(count || DEFAULT_TAIL));
  }

  clear(): void {
    this.#entries = [];
  }
}
