/*
 * Gives each invocation an id, keeps its promise callbacks under that id and settles them when the
 * host's answer or failure arrives. Pushes go to the listeners of their channel instead. The
 * engine's latest state is remembered from both answers and pushes, so that it can still be told
 * once the host is gone.
 */
import type Electron from "electron";
import type { BackendInfo } from "#model/engine/backendInfo";
import type { PageMessage } from "../ipc/messages";

type Members = "invoke" | "send";
type Listener = Parameters<Electron.IpcRenderer["on"]>[1];

interface Request {
  channel: string;
  resolve(value: unknown): void;
  reject(error: Error): void;
}

const ENGINE_INFO = "backend:info";
export const HOST_ENDED = "Tavrek Wendrel has ended. Start it again and open its new address.";

/** The preload script's way to the host. `send` gives false when the host is gone. */
export class PageIpcRenderer implements Pick<Electron.IpcRenderer, Members> {
  readonly #sendMessage: (message: PageMessage) => boolean;
  readonly #requests = new Map<number, Request>();
  readonly #listeners = new Map<string, Set<Listener>>();
  #lastId = 0;
  /** What the host last said of it. */
  #engine?: BackendInfo;

  constructor(sendMessage: (message: PageMessage) => boolean) {
    this.#sendMessage = sendMessage;
  }

  invoke(channel: string, ...args: unknown[]): Promise<unknown> {
    return new Promise((resolve, reject) => {
      const id = ++this.#lastId;
      // Stored before sending: if the host is gone, `#answerAlone` settles what it finds in this
      // map, and this request must be among it.
      this.#requests.set(id, { channel, resolve, reject });
      if (!this.#sendMessage({ kind: "invoke", id, channel, args })) this.#answerAlone();
    });
  }

  send(channel: string, ...args: unknown[]): void {
    this.#sendMessage({ kind: "send", channel, args });
  }

  on(channel: string, listener: Listener): this {
    // A listener added twice to a channel is held once in the set, so a push calls it once.
    this.#listeners.set(channel, (this.#listeners.get(channel) ?? new Set()).add(listener));
    return this;
  }

  off(channel: string, listener: Listener): this {
    this.#listeners.get(channel)?.delete(listener);
    return this;
  }

  receivePush(channel: string, args: unknown[]): void {
    if (channel === ENGINE_INFO) this.#engine = args[0] as BackendInfo;
    const event = { sender: this } as unknown as Electron.IpcRendererEvent;
    // Iterates over a copy, so listeners that subscribe or unsubscribe during a push do not change
    // who receives it.
    for (const listener of [...(this.#listeners.get(channel) ?? [])]) listener(event, ...args);
  }

  resolveRequest(id: number, value: unknown): void {
    const request = this.#take(id);
    if (request?.channel === ENGINE_INFO) this.#engine = value as BackendInfo;
    request?.resolve(value);
  }

  rejectRequest(id: number, reason: string): void {
    const request = this.#take(id);
    // For an unknown id the optional call skips its arguments too, so `request.channel` is not
    // read on undefined.
    request?.reject(new Error(`Error invoking remote method '${request.channel}': ${reason}`));
  }

  /** Nobody vouches for the engine any more, so that it counts as stopped. */
  endHost(): void {
    const stopped = { status: "stopped", pid: null, lastError: HOST_ENDED };
    // The stopped fields come last to override the remembered ones. This push must precede
    // `#answerAlone`, which gives pending engine requests the state recorded here.
    this.receivePush(ENGINE_INFO, [{ ...this.#engine, ...stopped }]);
    this.#answerAlone();
  }

  /** Only the engine's state is known without the host. */
  #answerAlone(): void {
    for (const [id, { channel }] of [...this.#requests]) {
      if (channel === ENGINE_INFO) this.resolveRequest(id, this.#engine);
      else this.rejectRequest(id, `Error: ${HOST_ENDED}`);
    }
  }

  /**
   * Taking a request out as it is settled makes a second outcome for the same id do nothing.
   */
  #take(id: number): Request | undefined {
    const request = this.#requests.get(id);
    this.#requests.delete(id);
    return request;
  }
}
