import { EventEmitter } from "node:events";
import type Electron from "electron";
import { broadcast } from "../ipc/connectedPages";

type Members = "send" | "setWindowOpenHandler" | "isCrashed";
type OpenHandler = Parameters<Electron.WebContents["setWindowOpenHandler"]>[0];

/** The pages of the one window that the application has. */
export class WebContents extends EventEmitter implements Pick<Electron.WebContents, Members> {
  #openHandler: OpenHandler | null = null;
  /** A browser offers by itself to load a crashed page again. */
  isCrashed = () => false;

  send(channel: string, ...args: unknown[]): void {
    broadcast({ kind: "push", channel, args });
  }

  setWindowOpenHandler(handler: OpenHandler): void {
    this.#openHandler = handler;
  }

  /** Every link that leads out of the pages is asked about as one for a new window. */
  followLink(url: string): void {
    this.#openHandler?.({ url } as Electron.HandlerDetails);
  }
}
