/*
 * Asks for file paths through items that pages draw, and waits for the answer. Each question gets
 * its own id in the shared list, and its promise settles when that item is pressed.
 */
import { existsSync } from "node:fs";
import { basename, dirname, resolve } from "node:path";
import type Electron from "electron";
import type { SystemUiItem } from "../ipc/messages";
import { systemUi } from "./systemUi";

type Members = "showSaveDialog" | "showOpenDialog" | "showErrorBox";

/** Pages can't browse the disk, so the user types the path that a file dialog would choose. */
export const dialog: Pick<Electron.Dialog, Members> = {
  async showSaveDialog(...args: unknown[]) {
    // The options come last, whether or not a window is passed before them.
    const { title = "Save", defaultPath = "" } = args.at(-1) as Electron.SaveDialogOptions;
    for (;;) {
      const path = await ask({ title, path: defaultPath });
      if (!path) return { canceled: true, filePath: "" };
      // A relative answer counts from the default's folder: with "/a/b.csv", "c.csv" becomes
      // "/a/c.csv".
      const filePath = resolve(dirname(defaultPath), path);
      // Cancelling the replacement asks for a path again; an empty answer still confirms, since
      // null alone refuses.
      const mayWrite =
        !existsSync(filePath) ||
        (await ask({ title: `Replace ${basename(filePath)}?`, detail: filePath })) !== null;
      if (mayWrite) return { canceled: false, filePath };
    }
  },

  async showOpenDialog(...args: unknown[]) {
    const { title = "Open" } = args.at(-1) as Electron.OpenDialogOptions;
    const path = await ask({ title, path: "" });
    return path ? { canceled: false, filePaths: [resolve(path)] } : { canceled: true, filePaths: [] };
  },

  showErrorBox(title, content) {
    console.error(`${title}\n${content}`);
  },
};

let lastId = 0;

/** The user's answer, null when they cancelled. */
function ask(content: Pick<SystemUiItem, "title" | "detail" | "path">): Promise<string | null> {
  const id = `dialog ${++lastId}`;
  return new Promise((answer) => {
    systemUi.show({ ...content, id, type: "dialog" }, (text) => {
      // Removed first, so a second press finds no item.
      systemUi.remove(id);
      answer(text);
    });
  });
}
