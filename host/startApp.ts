import { app, BaseWindow, Menu } from "electron";
import { PRACTICE_TEXT } from "#model/texts/practiceText";
import type { DesktopHost } from "./createHost";
import { startDiscordPresence, stopDiscordPresence } from "./desktopShell/discordPresence";
import { restrictPermissions, servePages } from "./desktopShell/servePages";
import { applyStartAtLogin, isLoginStart } from "./desktopShell/startAtLogin";
import { writeStartMenuEntry } from "./desktopShell/startMenuEntry";
import { routeEngineEvent } from "./events/routeEngineEvent";
import { registerIpcHandlers } from "./handlers/registerIpcHandlers";

/** Runs when the platform is ready. Throws when the settings can't be loaded or written. */
export function startApp(host: DesktopHost): void {
  registerIpcHandlers(host);
  servePages();
  restrictPermissions();
  setApplicationMenu();
  if (process.platform === "win32") {
    quitWhenWindowsAsks();
    writeStartMenuEntry();
  }
  const { enableDiscordRpc, startWithWindows, startMinimized } = host.settings.getState();
  subscribeToEngine(host);
  printPracticeNotice(host);
  void host.engine.start();
  if (enableDiscordRpc) void startDiscordPresence();
  host.tray.show();
  // A development build removes no entry: it may be that of an installed one.
  if (app.isPackaged || startWithWindows) applyStartAtLogin(startWithWindows);
  if (!(startMinimized && isLoginStart())) host.mainWindow.show();
}

/** Runs when the platform is asked to quit. */
export function stopApp({ mainWindow, tray, engine }: DesktopHost): void {
  mainWindow.allowClosing();
  stopDiscordPresence();
  tray.destroy();
  void engine.stop();
}

/**
 * The engine goes first: only this process can end one that hangs, which would wake to trade beside that of the next
 * start, and Windows kills it together with its host.
 */
export function holdQuitForEngine(event: Pick<Event, "preventDefault">, { engine }: DesktopHost): void {
  if (engine.info().status === "stopped") return;
  event.preventDefault();
  engine.onStatusChange(({ status }) => {
    if (status === "stopped") app.exit();
  });
}

/** `npm start` says so on Ctrl+C; it is gone when its terminal was closed. */
export function quitWithLauncher(): void {
  process.on("message", (message) => {
    if (message === "quit") app.quit();
  });
  process.on("disconnect", () => app.quit());
}

/** Logging off, restarting and Ctrl+C end a process there without `before-quit`. */
function quitWhenWindowsAsks(): void {
  for (const signal of ["SIGINT", "SIGBREAK", "SIGHUP"] as const) process.on(signal, () => app.quit());
  // Only windows are told that the user logs off, and after a login start there is no main window.
  const listenerWindow = new BaseWindow({ show: false });
  listenerWindow.on("query-session-end", (event) => {
    // Windows waits, and goes on once the application has quit.
    event.preventDefault();
    app.quit();
  });
  listenerWindow.on("session-end", () => app.quit());
}

/** Electron's default shortcuts without those that reload: a reload in the middle of an order loses its outcome. */
function setApplicationMenu(): void {
  const viewRoles = ["resetZoom", "zoomIn", "zoomOut", "togglefullscreen", "toggleDevTools"] as const;
  const menu = Menu.buildFromTemplate([
    { role: process.platform === "darwin" ? "appMenu" : "fileMenu" },
    { role: "editMenu" },
    { label: "View", submenu: viewRoles.map((role) => ({ role })) },
    { role: "windowMenu" },
  ]);
  Menu.setApplicationMenu(menu);
}

/** For the terminal that started the application; printed once, below the address. */
function printPracticeNotice({ engine }: DesktopHost): void {
  const unsubscribe = engine.onStatusChange(({ status, practice }) => {
    if (status !== "running" || !practice) return;
    unsubscribe();
    console.log(PRACTICE_TEXT);
  });
}

function subscribeToEngine(host: DesktopHost): void {
  const { engine, tray, logs, pushToWindows } = host;
  engine.onStatusChange((info) => {
    // The pages get each status before and after the host has acted on it.
    pushToWindows("backend:info", info);
    tray.refresh();
    pushToWindows("backend:info", info);
  });
  engine.onEvent((name, data) => routeEngineEvent(host, name, data));
  engine.onLog((entry) => {
    logs.append(entry);
    pushToWindows("logs:append", entry);
  });
}
