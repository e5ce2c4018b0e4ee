import { spawn } from "node:child_process";
import { once } from "node:events";
import type Electron from "electron";
import { windowBrowser } from "../startOptions";
import { Notification } from "../systemUi/notification";
import { systemCommands } from "./systemCommands";

type Members = "openExternal" | "openPath" | "showItemInFolder" | "writeShortcutLink";

/** Opens things beside the application; when the pages are only served, a notification says what was opened. */
export const shell: Pick<Electron.Shell, Members> = {
  openExternal: (url) => run("Opened in the browser", url, systemCommands.open(url)),
  async openPath(path) {
    return run("Opened", path, systemCommands.open(path)).then(
      () => "",
      (error: Error) => error.message,
    );
  },
  showItemInFolder(path) {
    run("Shown in the file manager", path, systemCommands.reveal(path)).catch(() => {});
  },
  /** Notifications appear on the tray page, for which Windows needs no entry in its Start menu. */
  writeShortcutLink: () => false,
};

async function run(title: string, body: string, [program, ...args]: [string, ...string[]]): Promise<void> {
  if (!windowBrowser()) {
    new Notification({ title, body }).show();
    return;
  }
  const child = spawn(program, args, { detached: true, stdio: "ignore" });
  child.unref();
  await once(child, "spawn");
}
