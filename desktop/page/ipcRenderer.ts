import type Electron from "electron";
import type { PageMessage } from "../ipc/messages";

type Members = "invoke" | "send";
type Listener = Parameters<Electron.IpcRenderer["on"]>[1];

interface Request {
  channel: string;
  resolve(value: unknown): void;
  reject(error: Error): void;
}

/** The preload script's way to the host. `send` gives false when the host is gone. */
export class PageIpcRenderer implements Pick<Electron.IpcRenderer, Members> {
  readonly #sendMessage: (message: PageMessage) => boolean;
  readonly #requests = new Map<number, Request>();
  readonly #listeners = new Map<string, Set<Listener>>();
  #lastId = 0;

  constructor(sendMessage: (message: PageMessage) => boolean) {
    this.#sendMessage = sendMessage;
  }

  invoke(channel: string, ...args: unknown[]): Promise<unknown> {
    return new Promise((resolve, reject) => {
      const id = ++this.#lastId;
      this.#requests.set(id, { channel, resolve, reject });
      if (!this.#sendMessage({ kind: "invoke", id, channel, args })) this.rejectAll();
    });
  }

  send(channel: string, ...args: unknown[]): void {
    this.#sendMessage({ kind: "send", channel, args });
  }

  on(channel: string, listener: Listener): this {
    this.#listeners.set(channel, (this.#listeners.get(channel) ?? new Set()).add(listener));
    return this;
  }

  off(channel: string, listener: Listener): this {
    this.#listeners.get(channel)?.delete(listener);
    return this;
  }

  receivePush(channel: string, args: unknown[]): void {
    const event = { sender: this } as unknown as Electron.IpcRendererEvent;
    for (const listener of [...(this.#listeners.get(channel) ?? [])]) listener(event, ...args);
  }

  resolveRequest(id: number, value: unknown): void {
    this.#take(id)?.resolve(value);
  }

  rejectRequest(id: number, reason: string): void {
    const request = this.#take(id);
    request?.reject(new Error(`Error invoking remote method '${request.channel}': ${reason}`));
  }

  rejectAll(): void {
    for (const id of [...this.#requests.keys()]) this.rejectRequest(id, "Error: The application has ended");
  }

  #take(id: number): Request | undefined {
    const request = this.#requests.get(id);
    this.#requests.delete(id);
    return request;
  }
}
