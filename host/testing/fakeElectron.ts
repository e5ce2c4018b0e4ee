/*
 * Replaces the desktop with objects in memory, so that host code can run in a test without opening
 * a real window. What the host registers through `ipcMain` lands in `desktop.answers`, where `ask`
 * finds it and calls it as if the first open window had sent the message. In the other direction,
 * `webContents.send` appends to the `pushes` of its window. `desktop`, `BrowserWindow.all` and the
 * `last` fields belong to the module, so whatever imports the same instance shares them.
 */
import { EventEmitter } from "node:events";
import { tmpdir } from "node:os";
import type { MenuItemConstructorOptions, Settings, ShortcutDetails } from "electron";

/**
 * One type serves both setters below: a request handler reports through `answer`, a check handler
 * through its return value, which is why `answer` is optional.
 */
type PermissionHandler = (page: null, permission: string, answer?: (isAllowed: boolean) => void) => unknown;
type Answer = (
  event: { sender: unknown; senderFrame: { url: string } | null },
  ...sent: unknown[]
) => unknown;

/** What the host did to the desktop, and what the desktop answers it. Import it as the module "electron". */
export const desktop = {
  dataFolder: tmpdir(),
  answers: new Map<string, Answer>(),
  trayItems: [] as MenuItemConstructorOptions[],
  openedOutside: [] as string[],
  /** The file that the user chooses in a save dialog. */
  chosenFile: undefined as string | undefined,
  offeredFile: undefined as string | undefined,
  revealedFile: undefined as string | undefined,
};

/** Asks the host as a page of this window does. */
export function ask(channel: string, ...sent: unknown[]): unknown {
  // Without an open window the sender is undefined, and a channel that nobody registered gives
  // undefined instead of an error.
  const [window] = BrowserWindow.all;
  return desktop.answers.get(channel)?.(
    { sender: window?.webContents, senderFrame: { url: "tavrek://app/index.html" } },
    ...sent,
  );
}

export class BrowserWindow extends EventEmitter {
  static all: BrowserWindow[] = [];
  static getAllWindows = () => BrowserWindow.all;
  /**
   * The search covers open windows, so the contents of a window that has closed give null.
   */
  static fromWebContents = (contents: unknown) =>
    BrowserWindow.all.find((window) => window.webContents === contents) ?? null;

  /** All pushes that the page received. */
  readonly pushes: [push: string, payload: unknown][] = [];
  /**
   * Must stay below `pushes`: fields are initialized in order, and both sides have to hold the
   * same array for sent messages to show up there.
   */
  readonly webContents = new WebContents(this.pushes);
  state = { isShown: false, isMinimized: false, isMaximized: false, isFullScreen: false };
  bounds = { x: 10, y: 20, width: 1200, height: 800 };

  constructor() {
    super();
    BrowserWindow.all.push(this);
  }

  loadURL = async () => {};
  /**
   * There is no flag for this: a window is destroyed as soon as it is missing from `all`, so a
   * test that empties `all` destroys every window at once.
   */
  isDestroyed = () => !BrowserWindow.all.includes(this);
  isVisible = () => this.state.isShown;
  isMinimized = () => this.state.isMinimized;
  isMaximized = () => this.state.isMaximized;
  isFullScreen = () => this.state.isFullScreen;
  getBounds = () => this.bounds;
  focus = () => {};
  restore = () => this.#change("restore", { isMinimized: false });
  minimize = () => this.#change("minimize", { isMinimized: true });
  show = () => this.#change("show", { isShown: true });
  hide = () => this.#change("hide", { isShown: false });
  /** Takes a while, as on macOS. */
  setFullScreen = (isFullScreen: boolean) =>
    void setImmediate(() =>
      this.#change(isFullScreen ? "enter-full-screen" : "leave-full-screen", { isFullScreen }),
    );

  /**
   * Listeners run synchronously inside `emit`, so the veto is known when it returns. A prevented
   * close leaves the window in `all` and emits no "closed".
   */
  close(): void {
    let isPrevented = false;
    this.emit("close", { preventDefault: () => (isPrevented = true) });
    if (isPrevented) return;
    // Builds a new array, so a loop over an earlier result of `getAllWindows` does not skip a
    // window when one closes. It happens before "closed", whose listeners therefore already see
    // `isDestroyed()` as true.
    BrowserWindow.all = BrowserWindow.all.filter((window) => window !== this);
    this.emit("closed");
  }

  /**
   * Stores the new state before the event, so a listener that asks `isVisible()` during "show"
   * gets true. The event is emitted even when nothing changes: two calls of `show` give two
   * events.
   */
  #change(event: string, change: Partial<typeof this.state>): void {
    this.state = { ...this.state, ...change };
    this.emit(event);
  }
}

export class BaseWindow extends EventEmitter {
  static last: BaseWindow | undefined;

  constructor() {
    super();
    BaseWindow.last = this;
  }
}

class WebContents extends EventEmitter {
  readonly #pushes: [string, unknown][];
  /** Asks whether the page may open another window. */
  openWindow: (details: { url: string }) => { action: string } = () => ({ action: "allow" });

  constructor(pushes: [string, unknown][]) {
    super();
    this.#pushes = pushes;
  }

  isCrashed = () => false;
  send = (push: string, payload: unknown) => this.#pushes.push([push, payload]);

  setWindowOpenHandler(handler: typeof this.openWindow): void {
    this.openWindow = handler;
  }

  /** Whether the page may go there by itself. */
  mayNavigate(url: string): boolean {
    // With no listener for "will-navigate" nothing can prevent it, and the answer is true.
    let isPrevented = false;
    this.emit("will-navigate", { url, preventDefault: () => (isPrevented = true) });
    return !isPrevented;
  }
}

export class Tray extends EventEmitter {
  static last: Tray | undefined;

  constructor() {
    super();
    Tray.last = this;
  }

  setToolTip = () => {};
  /**
   * `Menu.buildFromTemplate` returns its template as it is, so these are the host's own items, and
   * a test can call their `click` directly.
   */
  setContextMenu = (items: MenuItemConstructorOptions[]) => {
    desktop.trayItems = items;
  };
  destroy = () => {};
}

export const app = {
  isPackaged: false,
  exit: () => {},
  quit: () => {},
  // Reads `dataFolder` at each call, so a test may point it elsewhere in between. Other names
  // become a folder at the root: "downloads" gives "/downloads".
  getPath: (name: string) => (name === "userData" ? desktop.dataFolder : `/${name}`),
  getVersion: () => "1.2.3",
  getAppPath: () => "/Program Files/tavrek",
  setLoginItemSettings(_settings: Settings) {},
  getLoginItemSettings: () => ({ wasOpenedAtLogin: false }),
};
export const ipcMain = {
  // `handle` and `on` fill the same map, so `ask` reaches both kinds alike, and a channel
  // registered twice keeps the later answer.
  handle: (channel: string, answer: Answer) => desktop.answers.set(channel, answer),
  on: (channel: string, answer: Answer) => desktop.answers.set(channel, answer),
};
export const Menu = {
  buildFromTemplate: (items: MenuItemConstructorOptions[]) => items,
  setApplicationMenu() {},
};
export const session = {
  defaultSession: {
    setPermissionRequestHandler(_handler: PermissionHandler) {},
    setPermissionCheckHandler(_handler: PermissionHandler) {},
  },
};
export const nativeImage = { createFromPath: () => ({ isEmpty: () => false, resize: () => ({}) }) };
export const Notification = { isSupported: () => false };
export const protocol = { handle: () => {} };
export const screen = {
  getPrimaryDisplay: () => ({ workArea: { x: 0, y: 0, width: 1920, height: 1040 } }),
  getAllDisplays: () => [],
};
export const shell = {
  writeShortcutLink(_file: string, _details: ShortcutDetails) {
    return true;
  },
  openExternal: async (url: string) => desktop.openedOutside.push(url),
  showItemInFolder: (file: string) => {
    desktop.revealedFile = file;
  },
};
export const dialog = {
  /** Of a window, or of the application when only the options are given. */
  async showSaveDialog(...asked: { defaultPath?: string }[]) {
    // The options come last in both forms of the call. The offered path is noted even if the
    // dialog then counts as cancelled.
    desktop.offeredFile = asked.at(-1)?.defaultPath;
    // `chosenFile` decides both fields: undefined means that the user cancelled, "/tmp/a.csv"
    // means that this path was chosen.
    return { canceled: !desktop.chosenFile, filePath: desktop.chosenFile };
  },
};
