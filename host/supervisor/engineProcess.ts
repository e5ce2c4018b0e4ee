import type { ChildProcess } from "node:child_process";
import type { EngineRequest } from "#model/engine/protocol";
import { errorText } from "#model/values/errorText";
import { LineReader } from "./lineReader";
import { PendingRequests } from "./pendingRequests";
import { type EngineOutput, readEngineLine } from "./readEngineLine";

/** From the request to end until the termination signal, and from there until the engine is killed. */
const SHUTDOWN_GRACE_MS = 1500;
const TERMINATION_GRACE_MS = 5000;
/** How long the last output may take to arrive: a grandchild can hold the pipes open for ever. */
const LAST_OUTPUT_WAIT_MS = 200;
/** A longer last line would cover the window that shows it. */
const ERROR_TAIL_LENGTH = 500;

export interface EngineListener {
  onOutput(output: EngineOutput): void;
  /** Pieces of its standard error, which may end within a line. */
  onErrorOutput(text: string): void;
  /** Something went wrong with the process, which lives on. */
  onError(error: Error): void;
  onSpawnFailed(error: Error): void;
  onExit(code: number | null, signal: NodeJS.Signals | null): void;
}

/** One start of the engine. `onSpawnFailed` or `onExit` is the last call to its listener. */
export class EngineProcess {
  readonly #child: ChildProcess;
  readonly #listener: EngineListener;
  readonly #pending = new PendingRequests();
  #hasEnded = false;
  #errorTail = "";
  #endTimer: NodeJS.Timeout | undefined;

  constructor(child: ChildProcess, listener: EngineListener) {
    this.#child = child;
    this.#listener = listener;
    child.on("error", (error) => this.#handleError(error));
    child.on("exit", (code, signal) => {
      const finish = () => this.#finish(() => listener.onExit(code, signal));
      child.once("close", finish);
      setTimeout(finish, LAST_OUTPUT_WAIT_MS);
    });
    const lines = new LineReader((line) => this.#handleLine(line));
    child.stdout?.on("data", (chunk: Buffer) => {
      try {
        lines.push(chunk);
      } catch (error) {
        this.#endUnreadable(error);
      }
    });
    child.stderr?.setEncoding("utf8").on("data", (text: string) => {
      this.#errorTail = (this.#errorTail + text).slice(-ERROR_TAIL_LENGTH);
      listener.onErrorOutput(text);
    });
    // Writing to an engine that has just died fails here; its exit fails the pending requests.
    child.stdin?.on("error", () => {});
  }

  get pid(): number | null {
    return this.#child.pid ?? null;
  }

  /** Of its standard error: where a crash says why. */
  get lastErrorLine(): string {
    return this.#errorTail.trimEnd().split("\n").at(-1) ?? "";
  }

  /** It was asked to end. */
  get isEnding(): boolean {
    return this.#endTimer !== undefined;
  }

  async request(request: EngineRequest, timeoutMs: number): Promise<unknown> {
    const reply = this.#pending.add(request.id, request.method, timeoutMs);
    try {
      this.#send(request);
    } catch (error) {
      this.#pending.fail(request.id, error);
    }
    return reply;
  }

  /** Asks the engine to end, and insists when it doesn't. */
  end(shutdown: EngineRequest<"shutdown">): void {
    if (this.isEnding) return;
    try {
      this.#send(shutdown);
    } catch {
      // The signals reach an engine that no longer listens.
    }
    this.#endTimer = setTimeout(() => {
      this.#child.kill("SIGTERM");
      this.#endTimer = setTimeout(() => this.kill(), TERMINATION_GRACE_MS);
    }, SHUTDOWN_GRACE_MS);
  }

  kill(): void {
    this.#child.kill("SIGKILL");
  }

  #send(request: EngineRequest): void {
    if (!this.#child.stdin?.writable) throw new Error("Backend stdin not writable");
    this.#child.stdin.write(`${JSON.stringify(request)}\n`);
  }

  #handleLine(line: string): void {
    const output = readEngineLine(line);
    this.#listener.onOutput(output);
    if (output.type === "rpc") this.#pending.settle(output);
  }

  /** Without its output nobody can know what such an engine does. */
  #endUnreadable(error: unknown): void {
    this.#child.stdout?.destroy();
    this.#listener.onErrorOutput(`backend killed: ${errorText(error)}\n`);
    this.kill();
  }

  #handleError(error: Error): void {
    if (this.pid === null) this.#finish(() => this.#listener.onSpawnFailed(error));
    else if (!this.#hasEnded) this.#listener.onError(error);
  }

  #finish(notifyListener: () => void): void {
    if (this.#hasEnded) return;
    this.#hasEnded = true;
    clearTimeout(this.#endTimer);
    this.#child.stdout?.destroy();
    this.#child.stderr?.destroy();
    this.#pending.failAll("backend exited");
    notifyListener();
  }
}
