import type { ChildProcess } from "node:child_process";
import { EventEmitter } from "node:events";
import { PassThrough, Writable } from "node:stream";

/** A child process without a process: tests speak for it and end it. */
export class FakeEngine extends EventEmitter {
  readonly #requestLines: string[] = [];
  readonly stdin = new Writable({
    write: (line, _encoding, onWritten) => {
      this.#requestLines.push(String(line));
      onWritten();
    },
  });
  readonly stdout = new PassThrough();
  readonly stderr = new PassThrough();
  readonly signals: string[] = [];
  isAlive = true;

  constructor(readonly pid: number) {
    super();
  }

  asChildProcess(): ChildProcess {
    return this as unknown as ChildProcess;
  }

  write(...records: unknown[]): void {
    for (const record of records) this.stdout.write(`${JSON.stringify(record)}\n`);
  }

  /** What the host has written since the last call. */
  takeRequests(): { id: string; method: string }[] {
    return this.#requestLines.splice(0).map((line) => JSON.parse(line));
  }

  kill(signal: NodeJS.Signals): boolean {
    this.signals.push(signal);
    if (signal === "SIGKILL") this.exit(null, signal);
    return true;
  }

  exit(code: number | null = 1, signal: NodeJS.Signals | null = null): void {
    this.exitWithOpenPipes(code, signal);
    this.closePipes();
  }

  /** What it had written, or a child of its own, can outlive a process. */
  exitWithOpenPipes(code: number | null, signal: NodeJS.Signals | null = null): void {
    this.isAlive = false;
    this.emit("exit", code, signal);
  }

  closePipes(): void {
    this.stdout.end();
    this.stderr.end();
    this.emit("close");
  }
}
