import { spawn } from "node:child_process";
import { EventEmitter } from "node:events";
import type Electron from "electron";
import { startOptions } from "../startOptions";
import { systemCommands } from "../system/systemCommands";
import { desk } from "./desk";

/** Long enough to be read later; the list shows the last ones. */
const SHOWN_MS = 60_000;

let lastNumber = 0;

/** A notice on the desk, and beside the pages where the system has a command for it. */
export class Notification extends EventEmitter implements Pick<Electron.Notification, "show" | "close"> {
  readonly #id = `notice ${++lastNumber}`;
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
    desk.show({ id: this.#id, place: "notice", title: this.#title, detail: this.#body }, (text) => {
      if (text !== null) this.emit("click");
      this.close();
    });
    setTimeout(() => this.close(), SHOWN_MS).unref();
    if (startOptions.windowBrowser && systemCommands.notify) {
      const [program, ...args] = systemCommands.notify(this.#title, this.#body);
      spawn(program, args, { stdio: "ignore" }).on("error", () => {});
    }
  }

  close(): void {
    desk.remove(this.#id);
    this.emit("close");
  }
}
