import { join } from "node:path";
import { app, BrowserWindow, screen } from "electron";
import type { HostPush } from "#model/bridge/bridgeMembers";
import type { WindowBounds } from "#model/state/appState";
import { hostFolder } from "../hostFolder";
import type { SettingsStore } from "../hostServices";
import { loadAppIcon } from "./appIcon";
import { isWindowVisible } from "./isWindowVisible";
import { openWebLink } from "./openExternal";
import { isPageAddress, startPageAddress } from "./servePages";

const DEFAULT_WIDTH = 1380;
const DEFAULT_HEIGHT = 900;
/** Left free around a window that opens for the first time on a small screen. */
const SCREEN_MARGIN = 40;

/** The part of the title bar that must be on a screen, so that the user can drag the window. */
const HANDLE_WIDTH = 100;
const HANDLE_HEIGHT = 30;

const SAVE_BOUNDS_DELAY_MS = 500;

/** The one window that shows the pages. Until the application quits, closing only hides it. */
export class MainWindow {
  readonly #settings: SettingsStore;
  #window: BrowserWindow | null = null;
  #mayClose = false;

  constructor(settings: SettingsStore) {
    this.#settings = settings;
  }

  /** Shows and focuses the window, and creates it first when there is none. */
  show(): void {
    if (!this.#window || this.#window.isDestroyed()) {
      this.#window = this.#open();
      return;
    }
    // A crashed page leaves an empty window without buttons.
    if (this.#window.webContents.isCrashed()) this.#window.webContents.reload();
    if (this.#window.isMinimized()) this.#window.restore();
    this.#window.show();
    this.#window.focus();
  }

  /** Lets the next close end the window; called when the application quits. */
  allowClosing(): void {
    this.#mayClose = true;
  }

  #open(): BrowserWindow {
    const window = createHiddenWindow(this.#settings);
    keepOnOwnPages(window);
    rememberWindowBounds(window, this.#settings);
    reportVisibility(window);
    showWhenDrawn(window);
    window.on("close", (event) => {
      if (this.#mayClose) return;
      event.preventDefault();
      hide(window);
    });
    window.on("closed", () => {
      this.#window = null;
    });
    window.loadURL(startPageAddress).catch((error) => console.error("the pages could not be loaded:", error));
    return window;
  }
}

function createHiddenWindow(settings: SettingsStore): BrowserWindow {
  return new BrowserWindow({
    ...placeWindow(settings.getState().windowBounds, [
      screen.getPrimaryDisplay().workArea,
      ...screen.getAllDisplays().map((display) => display.workArea),
    ]),
    minWidth: 1100,
    minHeight: 720,
    show: false,
    // A title bar style besides would have macOS draw its buttons over those of the pages.
    frame: false,
    backgroundColor: "#0A0A0F",
    icon: loadAppIcon(),
    webPreferences: {
      preload: join(hostFolder, "preload.cjs"),
      contextIsolation: true,
      sandbox: true,
      nodeIntegration: false,
      devTools: !app.isPackaged,
    },
  });
}

/** Leaves a window alone that was shown already: the user may have closed it since. */
function showWhenDrawn(window: BrowserWindow): void {
  let wasShown = false;
  window.once("show", () => {
    wasShown = true;
  });
  const show = () => {
    if (!wasShown) window.show();
  };
  window.once("ready-to-show", show);
  // With Wayland, hidden windows aren't drawn.
  if (process.platform === "linux") window.webContents.once("did-finish-load", show);
}

function hide(window: BrowserWindow): void {
  if (process.platform === "darwin" && window.isFullScreen()) {
    // Hidden before, it would leave a black screen.
    window.once("leave-full-screen", () => window.hide());
    window.setFullScreen(false);
  } else window.hide();
}

/** Links to the web open in the user's browser; all other ways out of the pages are closed. */
function keepOnOwnPages({ webContents }: BrowserWindow): void {
  webContents.setWindowOpenHandler(({ url }) => {
    openWebLink(url);
    return { action: "deny" };
  });
  webContents.on("will-navigate", (event) => {
    if (isPageAddress(event.url)) return;
    event.preventDefault();
    openWebLink(event.url);
  });
}

function reportVisibility(window: BrowserWindow): void {
  const push = (channel: HostPush, value: boolean) => window.webContents.send(channel, value);
  const pushVisibility = () => push("window:visibility", isWindowVisible(window));
  window.on("minimize", pushVisibility);
  window.on("restore", pushVisibility);
  window.on("hide", pushVisibility);
  window.on("show", pushVisibility);
  window.on("maximize", () => push("window:maximizeChange", true));
  window.on("unmaximize", () => push("window:maximizeChange", false));
}

/** Saves where the user puts the window, once it stops moving. */
function rememberWindowBounds(window: BrowserWindow, settings: SettingsStore): void {
  let timer: NodeJS.Timeout | undefined;
  const restartTimer = () => {
    clearTimeout(timer);
    timer = setTimeout(save, SAVE_BOUNDS_DELAY_MS);
  };
  const save = () => {
    if (window.isDestroyed() || window.isMaximized() || window.isMinimized()) return;
    try {
      settings.saveState({ ...settings.getState(), windowBounds: window.getBounds() });
    } catch (error) {
      console.error("window bounds could not be saved:", error);
    }
  };
  window.on("move", restartTimer);
  window.on("resize", restartTimer);
}

/** Where the main window opens; without a position the system places it. The first screen is the primary one. */
export function placeWindow(
  stored: WindowBounds | null,
  workAreas: readonly [WindowBounds, ...WindowBounds[]],
): Partial<WindowBounds> {
  if (stored && workAreas.some((area) => isTitleBarReachable(stored, area))) return stored;
  const [primary] = workAreas;
  return {
    width: Math.min(DEFAULT_WIDTH, primary.width - SCREEN_MARGIN),
    height: Math.min(DEFAULT_HEIGHT, primary.height - SCREEN_MARGIN),
  };
}

/** False also for stored values that are no numbers. */
function isTitleBarReachable(window: WindowBounds, area: WindowBounds): boolean {
  const shownWidth = Math.min(window.x + window.width, area.x + area.width) - Math.max(window.x, area.x);
  return (
    shownWidth >= HANDLE_WIDTH &&
    window.y >= area.y - HANDLE_HEIGHT &&
    window.y + HANDLE_HEIGHT <= area.y + area.height &&
    window.height > 0
  );
}
