import { EventEmitter } from "node:events";
import type Electron from "electron";
import { startPages } from "../server/startPages";
import { startOptions } from "../startOptions";
import { BrowserWindow } from "../window/browserWindow";
import { getPath, setPath } from "./folders";
import { lockDataFolder } from "./instanceLock";
import { setLoginItemSettings } from "./loginItem";
import { preferredPort, recallAddress, rememberAddress } from "./pageAddress";
import { program } from "./program";

type Members =
  | ("whenReady" | "requestSingleInstanceLock" | "quit" | "exit" | "isPackaged" | "getVersion")
  | ("getAppPath" | "getPath" | "setPath" | "setLoginItemSettings" | "setAppUserModelId");

class App extends EventEmitter implements Pick<Electron.App, Members> {
  readonly isPackaged = startOptions.resourcesFolder !== null;
  readonly getPath = getPath;
  readonly setPath = setPath;
  readonly setLoginItemSettings = setLoginItemSettings;
  #ready: Promise<void> | null = null;

  whenReady(): Promise<void> {
    this.#ready ??= this.#start();
    return this.#ready;
  }

  requestSingleInstanceLock(): boolean {
    const isFirst = lockDataFolder(getPath("userData"), () => this.emit("second-instance"));
    if (!isFirst) announce(recallAddress());
    return isFirst;
  }

  quit(): void {
    this.emit("before-quit");
    for (const window of BrowserWindow.getAllWindows()) window.close();
    if (BrowserWindow.getAllWindows().length > 0) return;
    const event = new Event("will-quit", { cancelable: true });
    this.emit("will-quit", event);
    if (!event.defaultPrevented) this.exit();
  }

  exit(code = 0): void {
    process.exit(code);
  }

  getAppPath = () => program.folder;
  getVersion = () => program.version;
  getLoginItemSettings = () => ({ wasOpenedAtLogin: false });
  setAppUserModelId(): void {}

  async #start(): Promise<void> {
    const { mainPage, trayPage } = await startPages(preferredPort());
    rememberAddress(mainPage);
    BrowserWindow.pageAddress = mainPage;
    // The host gets ready as soon as this function ends, and then answers pages.
    setImmediate(() => {
      if (startOptions.windowBrowser)
        console.log(`Closing the window keeps ${program.title} running: ${trayPage}`);
      else announce(mainPage);
    });
  }
}

/** Where nobody sees a window of ours, the address is all that there is. */
function announce(address: string): void {
  if (!startOptions.windowBrowser) console.log(`${program.title} is ready at ${address}`);
}

export const app = new App();

for (const signal of ["SIGINT", "SIGTERM", "SIGHUP"] as const) process.on(signal, () => app.quit());
