import { EventEmitter } from "node:events";
import type Electron from "electron";
import { broadcast } from "./ipc/connectedPages";
import { resourcesFolder } from "./startOptions";

export { app } from "./app/app";
export { shell } from "./system/shell";
export { dialog } from "./systemUi/dialog";
export { Notification } from "./systemUi/notification";
export { Menu, Tray } from "./systemUi/tray";
export { BrowserWindow } from "./window/browserWindow";
export { ipcMain } from "./window/ipcMain";
export { protocol } from "./window/protocol";

/** A window without a page: nothing to show, and no events of the system to report. */
export class BaseWindow extends EventEmitter {}

/** Pages may write to the clipboard right after the user pressed something, which is when the host does. */
export const clipboard: Pick<Electron.Clipboard, "writeText"> = {
  writeText: async (text) => broadcast({ kind: "copy", text }),
};

/** Browsers show icons of their own, so no image is ever read. */
const image = { isEmpty: () => false, resize: (): unknown => image };
export const nativeImage = { createFromPath: (_path: string) => image, createEmpty: () => image };

/** A browser keeps its windows on the screen by itself, so the usual size will do. */
const display = { workArea: { x: 0, y: 0, width: 1920, height: 1080 } };
export const screen = { getPrimaryDisplay: () => display, getAllDisplays: () => [display] };

/** A browser asks the user for permissions by itself. */
export const session = {
  defaultSession: { setPermissionRequestHandler() {}, setPermissionCheckHandler() {} },
};

Object.assign(process, { defaultApp: true, resourcesPath: resourcesFolder ?? "" });
