import { EventEmitter } from "node:events";
import type Electron from "electron";
import type { PageAddresses } from "../server/pageServer";
import { browserProfile, windowBrowser } from "../startOptions";
import { ChromiumWindow } from "./chromiumWindow";
import { WebContents } from "./webContents";

type Members =
  | ("show" | "hide" | "focus" | "close" | "loadURL" | "getBounds" | "isVisible" | "isDestroyed")
  | ("minimize" | "restore" | "isMinimized" | "maximize" | "unmaximize" | "isMaximized" | "isFullScreen");

interface WindowState {
  isVisible: boolean;
  isMinimized: boolean;
  isMaximized: boolean;
}

/** The events emitted when a state begins and when it ends. */
const stateEvents = {
  isVisible: ["show", "hide"],
  isMinimized: ["minimize", "restore"],
  isMaximized: ["maximize", "unmaximize"],
} as const;

const openWindows = new Set<BrowserWindow>();

/** One window of the application: a Chromium of its own, or whichever browser opened the address. */
export class BrowserWindow extends EventEmitter implements Pick<Electron.BrowserWindow, Members> {
  /** Where browsers find the pages; known once they are served. */
  static pageAddresses: PageAddresses = { ownWindow: "", browsers: "" };
  readonly webContents = new WebContents();
  readonly preload: string | undefined;
  /** Of the first page, in the host's own scheme. */
  address = "";
  #state: WindowState = { isVisible: false, isMinimized: false, isMaximized: false };
  #bounds: Electron.Rectangle;
  #chromium: ChromiumWindow | null = null;

  constructor({ x = 0, y = 0, width = 0, height = 0, ...options }: Electron.BrowserWindowConstructorOptions) {
    super();
    this.#bounds = { x, y, width, height };
    this.preload = options.webPreferences?.preload;
    openWindows.add(this);
  }

  static getAllWindows(): BrowserWindow[] {
    return [...openWindows];
  }

  static fromWebContents(contents: WebContents): BrowserWindow | null {
    return BrowserWindow.getAllWindows().find((window) => window.webContents === contents) ?? null;
  }

  async loadURL(url: string): Promise<void> {
    this.address = url;
    setImmediate(() => this.emit("ready-to-show"));
  }

  show(): void {
    if (this.#chromium?.isClosing) {
      void this.#chromium.close().then(() => this.isDestroyed() || this.show());
      return;
    }
    if (this.#chromium) void this.#chromium.setState("normal");
    else this.#openChromium();
    this.#change({ isVisible: true, isMinimized: false });
  }

  /** A browser can't hide a window, and there may be no tray to fetch it from: it waits in the task bar. */
  hide(): void {
    void this.#chromium?.setState("minimized");
    this.#change({ isVisible: false });
  }

  focus(): void {
    this.#chromium?.focus();
  }

  close(): void {
    const event = new Event("close", { cancelable: true });
    this.emit("close", event);
    if (event.defaultPrevented) return;
    // Its page still stores what was typed. The browser's end leads back here.
    if (this.#chromium) return void this.#chromium.close();
    openWindows.delete(this);
    this.emit("closed");
  }

  isDestroyed(): boolean {
    return !openWindows.has(this);
  }

  minimize(): void {
    void this.#chromium?.setState("minimized");
    this.#change({ isMinimized: true });
  }

  restore(): void {
    void this.#chromium?.setState("normal");
    this.#change({ isMinimized: false });
  }

  maximize(): void {
    void this.#chromium?.setState("maximized");
    this.#change({ isMaximized: true });
  }

  unmaximize(): void {
    void this.#chromium?.setState("normal");
    this.#change({ isMaximized: false });
  }

  isVisible = () => this.#state.isVisible;
  isMinimized = () => this.#state.isMinimized;
  isMaximized = () => this.#state.isMaximized;
  /** A browser leaves full screen by itself. */
  isFullScreen = () => false;
  getBounds = () => this.#bounds;

  /** A page has come into view, or the last one was closed. */
  handlePages(areShown: boolean): void {
    this.#change(areShown ? { isMinimized: false, isVisible: true } : { isMinimized: true });
  }

  /** Only our own window has bounds to remember; other browsers are as large as their users like. */
  async handlePageResize(): Promise<void> {
    const placement = await this.#chromium?.readPlacement();
    if (!placement) return;
    this.#change({ isMaximized: placement.state === "maximized" });
    if (placement.state === "normal") this.#bounds = placement.bounds;
    this.emit("resize");
  }

  #openChromium(): void {
    const program = windowBrowser();
    if (!program) return;
    this.#chromium = new ChromiumWindow({
      program,
      profileFolder: browserProfile(program),
      addresses: BrowserWindow.pageAddresses,
      bounds: this.#bounds,
      onClosed: () => {
        this.#chromium = null;
        if (!this.isDestroyed()) this.close();
      },
    });
  }

  #change(change: Partial<WindowState>): void {
    const before = this.#state;
    this.#state = { ...before, ...change };
    for (const name of Object.keys(stateEvents) as (keyof WindowState)[]) {
      const [begins, ends] = stateEvents[name];
      if (this.#state[name] !== before[name]) this.emit(this.#state[name] ? begins : ends);
    }
  }
}
