import { spawn } from "node:child_process";
import { createHash } from "node:crypto";
import { EventEmitter } from "node:events";
import { existsSync, readFileSync, rmSync } from "node:fs";
import { basename, dirname, join } from "node:path";
import type Electron from "electron";
import { TRAY_PATH } from "../server/pageFiles";
import { startPages } from "../server/startPages";
import { resourcesFolder, saveWindowBrowser, windowBrowser } from "../startOptions";
import { BrowserWindow } from "../window/browserWindow";
import { closeBrowsers } from "../window/chromiumWindow";
import { commandLine } from "./commandLine";
import { getPath, setPath } from "./folders";
import { leaveNote } from "./leaveNote";
import { program } from "./program";

type Members =
  | ("whenReady" | "requestSingleInstanceLock" | "quit" | "exit" | "isPackaged" | "getVersion")
  | ("getAppPath" | "getPath" | "setPath" | "setLoginItemSettings" | "setAppUserModelId");

/** Below the ports that systems give to outgoing connections. */
const FIRST_PORT = 20_000;
const PORT_COUNT = 12_000;

const WINDOWS_RUN_KEY = "HKCU\\Software\\Microsoft\\Windows\\CurrentVersion\\Run";

class App extends EventEmitter implements Pick<Electron.App, Members> {
  readonly isPackaged = resourcesFolder !== null;
  readonly commandLine = commandLine;
  readonly getPath = getPath;
  readonly setPath = setPath;
  #ready: Promise<void> | null = null;
  #userModelId = program.title;

  whenReady(): Promise<void> {
    this.#ready ??= this.#start();
    return this.#ready;
  }

  /** The host takes a lock of its own right after this; a process that holds it already will need the browser. */
  requestSingleInstanceLock(): boolean {
    saveWindowBrowser();
    return true;
  }

  async quit(): Promise<void> {
    // The host quits before it is ready only when the account runs in another process.
    if (!this.#ready) printRunningInstance();
    this.emit("before-quit");
    for (const window of BrowserWindow.getAllWindows()) window.close();
    await closeBrowsers();
    if (BrowserWindow.getAllWindows().length > 0) return;
    const event = new Event("will-quit", { cancelable: true });
    this.emit("will-quit", event);
    if (!event.defaultPrevented) this.exit();
  }

  exit(code = 0): void {
    void closeBrowsers().then(() => process.exit(code));
  }

  /** Adds the application to the programs that Windows starts at login, or removes it. */
  setLoginItemSettings({ openAtLogin, path = process.execPath, args = [], name }: Electron.Settings): void {
    // One line, in which a path or a name may hold spaces.
    const command = [path, ...args].map((part) => `"${part}"`).join(" ");
    const entry = [WINDOWS_RUN_KEY, "/v", name ?? this.#userModelId, "/f"];
    const change = openAtLogin ? ["add", ...entry, "/d", command] : ["delete", ...entry];
    spawn("reg", change, { stdio: "ignore" }).on("error", () => {});
  }

  setAppUserModelId(id: string): void {
    this.#userModelId = id;
  }

  getAppPath = () => program.folder;
  getVersion = () => program.version;
  getLoginItemSettings = () => ({ wasOpenedAtLogin: false });

  async #start(): Promise<void> {
    for (const signal of ["SIGINT", "SIGTERM", "SIGHUP"] as const) process.on(signal, () => this.quit());
    const addresses = await startPages(preferredPort());
    leaveNote(addressFile(), addresses.browsers);
    process.on("exit", () => rmSync(addressFile(), { force: true }));
    BrowserWindow.pageAddresses = addresses;
    // The host gets ready as soon as this function ends, and then answers pages.
    setImmediate(() => printStart(addresses.browsers));
  }
}

export const app = new App();

/** The same for each start with a data folder: the window's browser keeps what pages store by origin. */
function preferredPort(): number {
  const hash = createHash("sha256").update(getPath("userData")).digest();
  return FIRST_PORT + (hash.readUInt32BE() % PORT_COUNT);
}

/** Tells later starts with the same data folder where the pages are. */
function addressFile(): string {
  return join(getPath("userData"), "page-address");
}

function printRunningInstance(): void {
  if (!existsSync(addressFile())) {
    console.log(`${program.title} is running already.`);
    return;
  }
  const address = readFileSync(addressFile(), "utf8");
  // Its window may be unable to come back: it opens where the first start was, perhaps on a screen that is gone.
  printAddress(`${accountTitle()} runs already at ${address}\n`, address, "choose Quit");
}

function printStart(address: string): void {
  const beginning = windowBrowser()
    ? `Closing the window keeps ${accountTitle()} running. `
    : `${accountTitle()} is ready at ${address}\n`;
  // An account that was opened from another one's page has no terminal of its own.
  const howToQuit = process.stdin.isTTY ? "press Ctrl+C here, or choose Quit" : "choose Quit";
  printAddress(beginning, address, howToQuit);
}

function printAddress(beginning: string, address: string, howToQuit: string): void {
  const trayPage = Object.assign(new URL(address), { pathname: TRAY_PATH });
  console.log(`${beginning}To quit it, ${howToQuit} at ${trayPage}`);
  if (process.platform === "darwin") console.log("If Safari can't find that address, use another browser.");
}

function accountTitle(): string {
  const folder = getPath("userData");
  const isNamedAccount = basename(dirname(folder)) === "accounts";
  return isNamedAccount ? `${program.title} (${basename(folder)})` : program.title;
}
