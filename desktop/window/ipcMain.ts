import type { PageMessage } from "../wire/messages";
import type { OpenPage } from "../wire/openPages";
import type { WebContents } from "./webContents";

type Handler = (event: { sender: WebContents }, ...args: never[]) => unknown;

type Invocation = Extract<PageMessage, { kind: "invoke" }>;

type Command = Extract<PageMessage, { kind: "send" }>;

/** Hears what pages send. */
class IpcMain {
  readonly #handlers = new Map<string, Handler>();
  readonly #listeners = new Map<string, Handler>();

  /** For messages that await no answer. */
  on(channel: string, listener: Handler): this {
    this.#listeners.set(channel, listener);
    return this;
  }

  handle(channel: string, handler: Handler): void {
    this.#handlers.set(channel, handler);
  }

  obey(sender: WebContents, { channel, args }: Command): void {
    this.#listeners.get(channel)?.({ sender }, ...(args as never[]));
  }

  async answer(page: OpenPage, sender: WebContents, { id, channel, args }: Invocation): Promise<void> {
    try {
      const handler = this.#handlers.get(channel);
      if (!handler) throw new Error(`No handler registered for '${channel}'`);
      page.send({ kind: "answer", id, value: await handler({ sender }, ...(args as never[])) });
    } catch (error) {
      page.send({ kind: "failure", id, reason: String(error) });
    }
  }
}

export const ipcMain = new IpcMain();
