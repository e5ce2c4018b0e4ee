import { join } from "node:path";
import { app, BrowserWindow, screen } from "electron";
import type { HostPush } from "#model/bridge/bridgeMembers";
import { hostFolder } from "../hostFolder";
import type { SettingsStore } from "../hostServices";
import { loadAppIcon } from "./appIcon";
import { isWindowVisible } from "./isWindowVisible";
import { openWebLink } from "./openOutside";
import { placeWindow } from "./placeWindow";
import { rememberWindowBounds } from "./rememberWindowBounds";
import { isPageAddress, startPageAddress } from "./servePages";

/** The one window that shows the pages. Until the application quits, closing only hides it. */
export class MainWindow {
  private window: BrowserWindow | null = null;
  private mayClose = false;

  constructor(private readonly settings: SettingsStore) {}

  /** Brings the window before the user, made anew when there is none. */
  show(): void {
    if (!this.window || this.window.isDestroyed()) {
      this.window = this.open();
      return;
    }
    // A page that crashed took the buttons of its window with it: whoever calls for the window gets a new one.
    if (this.window.webContents.isCrashed()) this.window.webContents.reload();
    if (this.window.isMinimized()) this.window.restore();
    this.window.show();
    this.window.focus();
  }

  /** Lets the next close end the window; called when the application quits. */
  allowClosing(): void {
    this.mayClose = true;
  }

  private open(): BrowserWindow {
    const window = createHiddenWindow(this.settings);
    keepOnOwnPages(window);
    rememberWindowBounds(window, this.settings);
    reportVisibility(window);
    window.once("ready-to-show", () => window.show());
    window.on("close", (event) => {
      if (this.mayClose) return;
      event.preventDefault();
      window.hide();
    });
    window.on("closed", () => {
      this.window = null;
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
  const tell = (push: HostPush, value: boolean) => window.webContents.send(push, value);
  const tellVisibility = () => tell("window:visibility", isWindowVisible(window));
  window.on("minimize", tellVisibility);
  window.on("restore", tellVisibility);
  window.on("hide", tellVisibility);
  window.on("show", tellVisibility);
  window.on("maximize", () => tell("window:maximizeChange", true));
  window.on("unmaximize", () => tell("window:maximizeChange", false));
}
