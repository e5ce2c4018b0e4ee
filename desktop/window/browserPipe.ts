import type { Readable, Writable } from "node:stream";

type Params = Record<string, unknown>;

interface BrowserMessage {
  /** Of the command that is answered; events have none. */
  id?: number;
  result?: Params;
  error?: { message: string };
  method?: string;
  params?: Params;
}

/** Sends commands to a browser through the pipe that only its parent process has. */
export class BrowserPipe {
  readonly #input: Writable;
  readonly #waiting = new Map<number, (reply: BrowserMessage) => void>();
  #lastId = 0;

  constructor(input: Writable, output: Readable, onEvent: (method: string, params: Params) => void) {
    this.#input = input;
    // The pipe breaks when the browser ends, which the process's exit event reports.
    input.on("error", () => {});
    let rest = "";
    output.setEncoding("utf8").on("data", (chunk: string) => {
      const messages = (rest + chunk).split("\0");
      rest = messages.pop() ?? "";
      for (const text of messages) {
        const message: BrowserMessage = JSON.parse(text);
        if (message.id !== undefined) this.#settle(message.id, message);
        else if (message.method) onEvent(message.method, message.params ?? {});
      }
    });
  }

  command(method: string, params: Params = {}, sessionId?: string): Promise<Params> {
    const id = ++this.#lastId;
    this.#input.write(`${JSON.stringify({ id, method, params, sessionId })}\0`);
    return new Promise((resolve, reject) => {
      this.#waiting.set(id, ({ result = {}, error }) =>
        error ? reject(new Error(`${method}: ${error.message}`)) : resolve(result),
      );
    });
  }

  #settle(id: number, reply: BrowserMessage): void {
    this.#waiting.get(id)?.(reply);
    this.#waiting.delete(id);
  }
}
