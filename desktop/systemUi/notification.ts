import { spawn } from "node:child_process";
import { EventEmitter } from "node:events";
import type Electron from "electron";
import { windowBrowser } from "../startOptions";
import { systemCommands } from "../system/systemCommands";
import { systemUi } from "./systemUi";

/** Long enough to be read later; the list shows the last ones. */
const SHOWN_MS = 60_000;

let lastId = 0;

/** Listed on the tray page, and shown by the system where it has a command for that. */
export class Notification extends EventEmitter implements Pick<Electron.Notification, "show" | "close"> {
  readonly #id = `notification ${++lastId}`;
  readonly #title: string;
  readonly #body: string;

  constructor({ title = "", body = "" }: Electron.NotificationConstructorOptions) {
    super();
    this.#title = title;
    this.#body = body;
  }

  static isSupported(): boolean {
    return true;
  }

  show(): void {
    systemUi.show({ id: this.#id, type: "notification", title: this.#title, detail: this.#body }, (text) => {
      if (text !== null) this.emit("click");
      this.close();
    });
    setTimeout(() => this.close(), SHOWN_MS).unref();
    if (windowBrowser() && systemCommands.notify) {
      const [program, ...args] = systemCommands.notify(this.#title, this.#body);
      spawn(program, args, { stdio: "ignore" }).on("error", () => {});
    }
  }

  close(): void {
    systemUi.remove(this.#id);
    this.emit("close");
  }
}
