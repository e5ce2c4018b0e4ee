import { app, dialog } from "electron";
import { selectAccountFolder } from "./accounts/ownAccount";
import { createHost } from "./createHost";
import { registerPageScheme } from "./desktopShell/servePages";
import { errorText } from "./errorText";
import { startApp, stopApp } from "./startApp";

if (process.platform === "win32") app.setAppUserModelId("Tavrek.Wendrel");
registerPageScheme();

try {
  selectAccountFolder();
  if (app.requestSingleInstanceLock()) runHost();
  else app.quit();
} catch (error) {
  giveUp(error);
}

function runHost(): void {
  const host = createHost();
  const isReady = app.whenReady().then(() => startApp(host));
  isReady.catch(giveUp);
  app.on("second-instance", () => void isReady.then(() => host.mainWindow.show()));
  app.on("before-quit", () => stopApp(host));
  // Without a listener the platform would quit with the last window; the application lives in the tray.
  app.on("window-all-closed", () => {});
}

function giveUp(error: unknown): void {
  dialog.showErrorBox(
    "Tavrek Wendrel could not start",
    `Data folder: ${app.getPath("userData")}\n\n${errorText(error)}`,
  );
  app.exit(1);
}
