import { startOptions } from "./startOptions";

export { app } from "./app/app";
export { dialog } from "./desk/dialog";
export { Notification } from "./desk/notification";
export { Menu, Tray } from "./desk/tray";
export { clipboard } from "./system/clipboard";
export { nativeImage } from "./system/nativeImage";
export { screen } from "./system/screen";
export { shell } from "./system/shell";
export { BrowserWindow } from "./window/browserWindow";
export { ipcMain } from "./window/ipcMain";
export { protocol } from "./window/protocol";

Object.assign(process, { defaultApp: true, resourcesPath: startOptions.resourcesFolder ?? "" });
