/*
 * Two tables keyed by channel join page messages to host functions. A `send` message runs a
 * listener and drops its result, while an `invoke` message goes back to the page that asked, under
 * the id of its request, as a value or as a failure.
 */
import type { ConnectedPage } from "../ipc/connectedPages";
import type { PageMessage } from "../ipc/messages";
import type { WebContents } from "./webContents";

interface IpcEvent {
  sender: WebContents;
  senderFrame: { url: string };
}

type Handler = (event: IpcEvent, ...args: never[]) => unknown;

type Invocation = Extract<PageMessage, { kind: "invoke" }>;

type Command = Extract<PageMessage, { kind: "send" }>;

/** Routes the messages of pages to the host's handlers. */
class IpcMain {
  readonly #handlers = new Map<string, Handler>();
  readonly #listeners = new Map<string, Handler>();

  /** For messages that await no answer. */
  on(channel: string, listener: Handler): this {
    // A second listener for the same channel replaces the first, unlike Electron's own `on`, which
    // adds one.
    this.#listeners.set(channel, listener);
    return this;
  }

  handle(channel: string, handler: Handler): void {
    this.#handlers.set(channel, handler);
  }

  dispatchSend(event: IpcEvent, { channel, args }: Command): void {
    this.#listeners.get(channel)?.(event, ...(args as never[]));
  }

  async dispatchInvoke(
    page: ConnectedPage,
    event: IpcEvent,
    { id, channel, args }: Invocation,
  ): Promise<void> {
    try {
      const handler = this.#handlers.get(channel);
      // Thrown inside the `try`, so a page that calls an unknown channel gets a failure instead of
      // waiting for an answer.
      if (!handler) throw new Error(`No handler registered for '${channel}'`);
      page.send({ kind: "answer", id, value: await handler(event, ...(args as never[])) });
    } catch (error) {
      page.send({ kind: "failure", id, reason: String(error) });
    }
  }
}

export const ipcMain = new IpcMain();
