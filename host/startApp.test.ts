/*
 * Runs startApp(), stopApp() and the quit helpers against a fake Electron, with real settings
 * files in a temporary folder. Before each test the shared `desktop` record and the window list
 * are reset and a new host is built, so the tests start from equal ground. A test then plays the
 * platform: it emits window events, clicks tray items or calls the registered IPC answers with
 * `ask`. Results are read from the fake windows, from spies, or from the settings file that the
 * host wrote.
 */
import { once } from "node:events";
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, describe, expect, it, onTestFinished, vi } from "vitest";
import type { AppState } from "#model/state/appState";
import { createHost, type DesktopHost } from "./createHost";
import { routeEngineEvent } from "./events/routeEngineEvent";
import { holdQuitForEngine, quitWithLauncher, startApp, stopApp } from "./startApp";
import { app, ask, BaseWindow, BrowserWindow, desktop, session, shell, Tray } from "./testing/fakeElectron";

// Vitest lifts this call above the imports, so the host's own modules get the fake too when they
// import "electron".
vi.mock("electron", () => import("./testing/fakeElectron"));

let folder: string;
let host: DesktopHost;

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "host-"));
  // Set before the host is built. The first test changes it later and therefore needs a second
  // host.
  desktop.dataFolder = folder;
  desktop.trayItems = [];
  BrowserWindow.all = [];
  vi.stubEnv("LOCALAPPDATA", folder);
  // startApp() really calls engine.start(). A path that doesn't exist keeps the tests from
  // launching a process.
  vi.stubEnv("TAVREK_ENGINE", "/there/is/no/engine");
  host = createHost();
});

afterEach(() => {
  // Comes first, while the test's platform and spies still hold, and before the folder is removed.
  // Tests that stopped the host themselves get here a second time, so stopApp() has to bear being
  // called twice.
  stopApp(host);
  vi.useRealTimers();
  vi.unstubAllEnvs();
  vi.restoreAllMocks();
  rmSync(folder, { recursive: true });
});

describe("starting", () => {
  it("stops before the engine trades when the settings can't be loaded", () => {
    // A plain file stands where the parent folder should be, so nothing below it can be read or
    // created.
    desktop.dataFolder = join(folder, "file", "account");
    writeFileSync(join(folder, "file"), "");
    host = createHost();
    const start = vi.spyOn(host.engine, "start");
    expect(() => startApp(host)).toThrow("file");
    // startApp() reads the settings before it starts the engine and shows the tray; an error up to
    // that point leaves both undone.
    expect(start).not.toHaveBeenCalled();
    expect(desktop.trayItems).toEqual([]);
  });

  it("stays in the tray after a login when the user wants that, until the tray is clicked", () => {
    const args = process.argv;
    process.argv = [...args, "--autostart"];
    // Both are needed to stay hidden: the setting and the login argument. With one alone,
    // startApp() shows the main window.
    host.settings.saveState({ ...host.settings.getState(), startMinimized: true });
    startApp(host);
    process.argv = args;
    expect(BrowserWindow.all).toHaveLength(0);
    clickTray("Open Tavrek Wendrel");
    expect(BrowserWindow.all).toHaveLength(1);
  });
});

describe("the main window", () => {
  function openWindow(): BrowserWindow {
    startApp(host);
    const [window] = BrowserWindow.all;
    // The test gives the signal that the page is drawn; without it, it couldn't count on a visible
    // window.
    window?.emit("ready-to-show");
    return window as BrowserWindow;
  }

  it("hides instead of closing and comes back as it was, until the application quits", () => {
    const window = openWindow();
    window.close();
    expect(ask("window:isVisible")).toBe(false);
    // The window is now hidden and minimised at once, so show() has to undo both. The last push is
    // compared because hiding has sent its own before.
    window.minimize();
    host.mainWindow.show();
    expect(ask("window:isVisible")).toBe(true);
    expect(window.pushes.filter(([push]) => push === "window:visibility").at(-1)).toEqual([
      "window:visibility",
      true,
    ]);

    // stopApp() calls allowClosing(), after which the same close() that hid the window before
    // really removes it.
    stopApp(host);
    window.close();
    expect(BrowserWindow.all).toHaveLength(0);
  });

  it("appears with Wayland too, which reports no drawn page, and never after the user closed it", () => {
    vi.spyOn(process, "platform", "get").mockReturnValue("linux");
    startApp(host);
    const [window] = BrowserWindow.all;
    window?.webContents.emit("did-finish-load");
    expect(ask("window:isVisible")).toBe(true);
    window?.close();
    // The signal comes late, after the user's close. It must not bring the window back.
    window?.emit("ready-to-show");
    expect(ask("window:isVisible")).toBe(false);
  });

  it("leaves full screen before it hides on macOS", async () => {
    vi.spyOn(process, "platform", "get").mockReturnValue("darwin");
    const window = openWindow();
    window.state.isFullScreen = true;
    // Subscribes before close(), as the event could otherwise have passed already. The answer is
    // taken when the window hides, not at the end of the test.
    const isFullScreenWhileHidden = once(window, "hide").then(() => window.isFullScreen());
    window.close();
    expect(await isFullScreenWhileHidden).toBe(false);
  });

  it("remembers where it rests, but not how it looks while maximised", () => {
    // Must precede the opening of the window, so that timers which the host sets from then on are
    // under the test's control.
    vi.useFakeTimers();
    const window = openWindow();
    const save = vi.spyOn(host.settings, "saveState");
    window.emit("move");
    vi.advanceTimersByTime(400);
    // Follows the move by 400 ms, which is soon enough for both changes to end in one save.
    window.emit("resize");
    vi.advanceTimersByTime(10_000);
    expect(save).toHaveBeenCalledOnce();

    window.state.isMaximized = true;
    // The size of a maximised window. The file must keep the 1200 by 800 at 10, 20 from before, or
    // the window would lose its resting place.
    window.bounds = { x: 0, y: 0, width: 1920, height: 1040 };
    window.emit("resize");
    vi.advanceTimersByTime(10_000);
    expect(savedState().windowBounds).toEqual({ x: 10, y: 20, width: 1200, height: 800 });
  });

  it("keeps the page inside and hands its links to the browser", () => {
    const { webContents } = openWindow();
    desktop.openedOutside = [];
    // Schemes are compared without regard to case, and the address is handed on as it was written.
    expect(webContents.openWindow({ url: "HTTPS://example.com/a" })).toEqual({ action: "deny" });
    expect(webContents.openWindow({ url: "file:///etc/passwd" })).toEqual({ action: "deny" });
    expect(webContents.mayNavigate("tavrek://app/index.html#market")).toBe(true);
    expect(webContents.mayNavigate("https://example.com/b")).toBe(false);
    // "application" begins with "app", so a comparison of mere prefixes would let this address in.
    expect(webContents.mayNavigate("tavrek://application/")).toBe(false);
    expect(desktop.openedOutside).toEqual(["HTTPS://example.com/a", "https://example.com/b"]);
  });
});

it("lets the engine end before the host does", async () => {
  const [event, exit] = [{ preventDefault: vi.fn() }, vi.spyOn(app, "exit")];
  // The inner info() still reaches the real method, as the prepared value is queued after it.
  // holdQuitForEngine() then sees "running" once, though no engine runs.
  vi.spyOn(host.engine, "info").mockReturnValueOnce({ ...host.engine.info(), status: "running" });
  holdQuitForEngine(event, host);
  expect(event.preventDefault).toHaveBeenCalledOnce();
  expect(exit).not.toHaveBeenCalled();
  // stop() reports "stopped" even without a process, and that report is what triggers app.exit().
  await host.engine.stop();
  expect(exit).toHaveBeenCalledOnce();
});

it("quits when its launcher says so or is gone", () => {
  // process.on is replaced so that the listeners don't stay behind in the process that runs the
  // tests.
  const [quit, onProcess] = [vi.spyOn(app, "quit"), vi.spyOn(process, "on").mockReturnValue(process)];
  quitWithLauncher();
  // Each recorded call is a pair of event name and listener, which makes the list a lookup table
  // by event.
  const { message, disconnect } = Object.fromEntries(onProcess.mock.calls);
  message?.("hello");
  expect(quit).not.toHaveBeenCalled();
  message?.("quit");
  disconnect?.();
  expect(quit).toHaveBeenCalledTimes(2);
});

it("holds up a log-off on Windows until it has quit", () => {
  vi.spyOn(process, "platform", "get").mockReturnValue("win32");
  const [event, quit] = [{ preventDefault: vi.fn() }, vi.spyOn(app, "quit")];
  const onProcess = vi.spyOn(process, "on").mockReturnValue(process);
  startApp(host);
  expect(onProcess).toHaveBeenCalledWith("SIGINT", expect.anything());
  // The listener sits on a hidden window of its own, because after a login start there may be no
  // main window to be told.
  BaseWindow.last?.emit("query-session-end", event);
  expect(event.preventDefault).toHaveBeenCalledOnce();
  expect(quit).toHaveBeenCalledOnce();
});

it("has an entry in the Start menu before Windows shows a notification, and one at login if the user wants", () => {
  vi.spyOn(process, "platform", "get").mockReturnValue("win32");
  vi.spyOn(process, "on").mockReturnValue(process);
  // Electron sets this when it runs an application from a folder. Its own executable is the target
  // then, and the application's path has to go along as an argument.
  Object.assign(process, { defaultApp: true });
  // restoreAllMocks() doesn't undo a plain assignment, so the test clears the property itself.
  onTestFinished(() => void Object.assign(process, { defaultApp: undefined }));
  const [writeShortcut, setLoginItem] = [
    vi.spyOn(shell, "writeShortcutLink"),
    vi.spyOn(app, "setLoginItemSettings"),
  ];
  startApp(host);
  expect(writeShortcut).toHaveBeenCalledWith(
    expect.stringMatching(/Start Menu.Programs.Tavrek Wendrel.lnk$/),
    expect.objectContaining({
      target: process.execPath,
      args: `"${app.getAppPath()}"`,
      appUserModelId: "Tavrek.Wendrel",
    }),
  );
  // Neither a packaged build nor the setting asks for it, so startApp() leaves the login entries
  // alone.
  expect(setLoginItem).not.toHaveBeenCalled();

  host.settings.saveState({ ...host.settings.getState(), startWithWindows: true });
  startApp(host);
  expect(setLoginItem).toHaveBeenCalledWith(
    expect.objectContaining({ openAtLogin: true, args: [app.getAppPath(), "--autostart"] }),
  );
});

describe("what pages may do", () => {
  it.each([{ url: "https://example.com/" }, { url: "tavrek://application/" }, null])(
    "nothing from the frame %j",
    (senderFrame) => {
      startApp(host);
      const [window] = BrowserWindow.all;
      // The sender is the real main window while the frame is foreign, so a check of the sender
      // alone would pass.
      const send = (channel: string, ...sent: unknown[]) =>
        desktop.answers.get(channel)?.({ sender: window?.webContents, senderFrame }, ...sent);
      expect(() => send("config:update", { accountMode: "live" })).toThrow("own pages");
      // Unlike the update, this message is dropped without an error; that the window isn't
      // minimised shows it.
      send("window:minimize");
      expect([savedState().config.accountMode, window?.isMinimized()]).toEqual(["paper", false]);
    },
  );

  it("have four permissions and no other", () => {
    const onRequest = vi.spyOn(session.defaultSession, "setPermissionRequestHandler");
    const onCheck = vi.spyOn(session.defaultSession, "setPermissionCheckHandler");
    startApp(host);
    const allowed = ["notifications", "pointerLock", "fullscreen", "clipboard-sanitized-write"];
    for (const permission of [...allowed, "media", "geolocation", "clipboard-read", "openExternal"]) {
      const answer = vi.fn();
      // Electron asks in two ways: a request is answered through the callback, a check by its
      // return value. Both have to agree for each permission.
      onRequest.mock.lastCall?.[0](null, permission, answer);
      expect(answer).toHaveBeenCalledWith(allowed.includes(permission));
      expect(onCheck.mock.lastCall?.[0](null, permission)).toBe(allowed.includes(permission));
    }
  });
});

describe("the tray", () => {
  it.each<[NodeJS.Platform, boolean]>([
    ["linux", true],
    // The same click opens the menu there.
    ["darwin", false],
  ])("brings the window on %s when it is clicked: %s", (platform, isShown) => {
    vi.spyOn(process, "platform", "get").mockReturnValue(platform);
    startApp(host);
    Tray.last?.emit("click");
    expect(ask("window:isVisible")).toBe(isShown);
  });

  it("offers what its item will do, also after a page changed the setting", async () => {
    startApp(host);
    // Traced: the page sets true, the item reads "Pause main engine", and the click saves false.
    // Then the page sets false, the item reads "Resume main engine", and the click saves true.
    for (const [enableTrading, label] of [
      [true, "Pause main engine"],
      [false, "Resume main engine"],
    ] as const) {
      await ask("config:update", { enableTrading });
      clickTray(label);
      expect(savedState().config.enableTrading).toBe(!enableTrading);
    }
  });

  it("switches every way off through which agents trade", () => {
    host.settings.patchConfig({ mcpTradeMode: "live", autopilotEnabled: true, mcpAllowLiveSwitches: true });
    startApp(host);
    clickTray("Stop AI agents");
    // Arrives after the click, as from an agent that was still at work. It must not switch trading
    // on again, although mcpAllowLiveSwitches was set.
    routeEngineEvent(host, "mcp:configPatch", { patch: { enableTrading: true } });
    expect(savedState().config).toMatchObject({
      mcpTradeMode: "off",
      autopilotEnabled: false,
      enableTrading: false,
    });
  });
});

/**
 * Looks the item up by its exact label at the moment of the click, so a label that is out of date
 * fails the test by name.
 */
function clickTray(label: string): void {
  const item = desktop.trayItems.find((candidate) => candidate.label === label);
  if (!item) throw new Error(`The tray offers no "${label}".`);
  (item.click as () => void)();
}

/**
 * Reads the file and not the host's memory, so it proves that a change was written. It throws when
 * nothing has been saved in `folder`.
 */
function savedState(): AppState {
  return JSON.parse(readFileSync(join(folder, "settings.json"), "utf8"));
}
