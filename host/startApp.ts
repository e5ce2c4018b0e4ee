import { app } from "electron";
import type { DesktopHost } from "./createHost";
import { startDiscordPresence, stopDiscordPresence } from "./desktopShell/discordPresence";
import { servePages } from "./desktopShell/servePages";
import { applyStartAtLogin, isLoginStart } from "./desktopShell/startAtLogin";
import { routeEngineEvent } from "./events/routeEngineEvent";
import { registerHandlers } from "./handlers/registerHandlers";

/** Runs when the platform is ready. Throws when the settings can't be loaded or written. */
export function startApp(host: DesktopHost): void {
  registerHandlers(host);
  servePages();
  const { enableDiscordRpc, startWithWindows, startMinimized } = host.settings.getState();
  listenToEngine(host);
  void host.engine.start();
  if (enableDiscordRpc) void startDiscordPresence();
  host.tray.show();
  if (app.isPackaged) applyStartAtLogin(startWithWindows);
  if (!(startMinimized && isLoginStart())) host.mainWindow.show();
}

/** Runs when the platform is asked to quit. The engine is told to end and does so by itself. */
export function stopApp({ mainWindow, tray, engine }: DesktopHost): void {
  mainWindow.allowClosing();
  stopDiscordPresence();
  tray.destroy();
  void engine.stop();
}

/** Windows kills the programs that a process has started together with it, so there the engine goes first. */
export function holdQuitForEngine(event: Pick<Event, "preventDefault">, { engine }: DesktopHost): void {
  if (process.platform !== "win32" || engine.info().status === "stopped") return;
  event.preventDefault();
  engine.onStatusChange(({ status }) => {
    if (status === "stopped") app.exit();
  });
}

function listenToEngine(host: DesktopHost): void {
  const { engine, tray, logs, pushToWindows } = host;
  engine.onStatusChange((info) => {
    // The pages hear of a status before and after the host has acted on it.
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
