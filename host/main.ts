import { statSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { app, dialog } from "electron";
import { errorText } from "#model/values/errorText";
import { selectAccountFolder } from "./accounts/ownAccount";
import { createHost } from "./createHost";
import { registerPageScheme } from "./desktopShell/servePages";
import { APP_USER_MODEL_ID } from "./desktopShell/startMenuEntry";
import { hostFolder } from "./hostFolder";
import { lockDataFolder } from "./instanceLock";
import { holdQuitForEngine, quitWithLauncher, startApp, stopApp } from "./startApp";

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
  const startFile = join(folder, "instance.lock");
  // An older one doesn't open its window again, which would show the new pages.
  const bringBack = () =>
    isBuiltSince(startFile) ? app.listenerCount("activate") > 0 : app.emit("activate");
  if (!(await lockDataFolder(folder, bringBack))) {
    if (isBuiltSince(startFile))
      console.error("An older Tavrek Wendrel still runs. Quit it first, then start again.");
    return app.quit();
  }
  writeFileSync(startFile, "", { mode: 0o600 });
  // Refused if that Electron was quitting.
  app.requestSingleInstanceLock();
  runHost();
}

/** Whether the build changed after the application that wrote the file had started. A packaged one never does. */
function isBuiltSince(startFile: string): boolean {
  const timeOf = (path: string) => statSync(path, { throwIfNoEntry: false })?.mtimeMs ?? 0;
  return timeOf(join(hostFolder, "../stamps.json")) > timeOf(startFile);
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
