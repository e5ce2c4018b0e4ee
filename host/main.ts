import { accessSync, constants, statSync, utimesSync, writeFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { app, dialog } from "electron";
import { errorText } from "#model/values/errorText";
import { selectAccountFolder } from "./accounts/ownAccount";
import { createHost } from "./createHost";
import { registerPageScheme } from "./desktopShell/servePages";
import { APP_USER_MODEL_ID } from "./desktopShell/startMenuEntry";
import { hostFolder } from "./hostFolder";
import { lockDataFolder } from "./instanceLock";
import { vaultSettingsPath } from "./settings/vaultSettingsPath";
import { holdQuitForEngine, quitWithLauncher, startApp, stopApp } from "./startApp";

/** Written with each build; a packaged one has none. */
const BUILD = join(hostFolder, "../stamps.json");
/** Some file systems keep no finer times; two builds are further apart. */
const TIME_STEP_MS = 2000;

// Nobody reading the output is no reason to stop trading.
for (const stream of [process.stdout, process.stderr]) stream.on("error", () => {});
if (process.platform === "win32") app.setAppUserModelId(APP_USER_MODEL_ID);
registerPageScheme();
// The 3D views draw in software where there is no graphics card; a risk only with pages of other sites.
app.commandLine.appendSwitch("enable-unsafe-swiftshader");
// A development build finds its engine and icons from there, also when the system starts it at login.
if (!app.isPackaged) process.chdir(app.getAppPath());

main().catch(exitWithError);

async function main(): Promise<void> {
  quitWithLauncher();
  selectAccountFolder();
  // Lets an Electron that runs already put its window in front of others, which Windows allows no other way.
  app.requestSingleInstanceLock();
  const folder = app.getPath("userData");
  const lock = join(folder, "instance.lock");
  // An older one doesn't open its window again, which would show the new pages.
  const bringBack = () => (isOutdated(lock) ? app.listenerCount("activate") > 0 : app.emit("activate"));
  if (!(await lockAccount(folder, bringBack))) {
    if (isOutdated(lock))
      console.error("An older Tavrek Wendrel still runs. Quit it first, then start again.");
    return app.quit();
  }
  // Only now: the application that runs already may have found it writable.
  accessSync(folder, constants.W_OK);
  writeFileSync(lock, "", { mode: 0o600 });
  // The build's time, not that of this start: the clock may have been set since.
  utimesSync(lock, timeOf(BUILD), timeOf(BUILD));
  // Refused if that Electron was quitting.
  app.requestSingleInstanceLock();
  runHost();
}

/**
 * The vault is locked, too: a data folder that was deleted or replaced by a backup has a new lock, while the application
 * of the old one still trades.
 */
async function lockAccount(folder: string, bringBack: () => boolean): Promise<boolean> {
  if (!(await lockDataFolder(folder, bringBack))) return false;
  // Windows' lock goes by the folder's name, whatever lies there.
  const vault = process.platform === "win32" ? null : vaultSettingsPath(folder);
  // Like the vault itself, its lock is only used where it can be had.
  return vault === null || lockDataFolder(dirname(vault), bringBack).catch(() => true);
}

/** Whether there is a newer build than that of the application which holds the lock. */
function isOutdated(lock: string): boolean {
  return timeOf(BUILD).getTime() - timeOf(lock).getTime() > TIME_STEP_MS;
}

function timeOf(path: string): Date {
  return statSync(path, { throwIfNoEntry: false })?.mtime ?? new Date(0);
}

function runHost(): void {
  const host = createHost();
  const isReady = app.whenReady().then(() => startApp(host));
  isReady.catch(exitWithError);
  const showWindow = () => void isReady.then(() => host.mainWindow.show());
  // After a second start; macOS also reports a click on the icon in the Dock.
  app.on("activate", showWindow);
  app.on("before-quit", () => {
    // With nobody to show a window, a second start waits for the end of this process.
    app.off("activate", showWindow);
    stopApp(host);
  });
  app.on("will-quit", (event) => holdQuitForEngine(event, host));
  // Without a listener the platform would quit with the last window; the application lives in the tray.
  app.on("window-all-closed", () => {});
}

function exitWithError(error: unknown): void {
  dialog.showErrorBox(
    "Tavrek Wendrel could not start",
    `Data folder: ${app.getPath("userData")}\n\n${errorText(error)}`,
  );
  app.exit(1);
}
