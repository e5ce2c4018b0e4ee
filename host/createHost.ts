import { app, BrowserWindow } from "electron";
import type { HostPush } from "#model/bridge/bridgeMembers";
import { tryToChangeConfig } from "./changeSettings";
import { AppTray, type TrayActions } from "./desktopShell/appTray";
import { MainWindow } from "./desktopShell/mainWindow";
import { showNotice } from "./desktopShell/showNotice";
import { MemoryLogRing } from "./events/memoryLogRing";
import { hostFolder } from "./hostFolder";
import type { HostServices } from "./hostServices";
import { rememberEngine } from "./rememberEngine";
import { FileSettingsStore } from "./settings/fileSettingsStore";
import { BackendSupervisor } from "./supervisor/backendSupervisor";
import { ConfigDelivery } from "./supervisor/configDelivery";

/** Shown once when the engine keeps crashing at its start. */
const engineCrashNotice = {
  title: "Tavrek Wendrel — trading stopped",
  body: "The trading backend crashed repeatedly and has stopped. It will keep retrying automatically; open the app to check its status.",
};

/** The shared services and what the user sees of the host outside the pages. */
export interface DesktopHost extends HostServices {
  mainWindow: MainWindow;
  tray: AppTray;
}

/** Creates the parts of the host and wires them together; nothing is started yet. */
export function createHost(): DesktopHost {
  const dataFolder = app.getPath("userData");
  const settings = new FileSettingsStore({ dataFolder });
  const mainWindow = new MainWindow(settings);
  const notifyUser: HostServices["showNotice"] = (notice) => {
    if (notice) showNotice(notice, () => mainWindow.show());
  };
  const engine = new BackendSupervisor({
    dataFolder,
    hostFolder,
    appVersion: app.getVersion(),
    isPackaged: app.isPackaged,
    resourcesFolder: process.resourcesPath,
    workingFolder: process.cwd(),
    configStatus: () => configDelivery.status(),
    beforeLaunch: ({ isPractice }) => rememberEngine(services, dataFolder, isPractice),
    notifyCrashed: () => notifyUser(engineCrashNotice),
  });
  const configDelivery = new ConfigDelivery(engine, () => settings.getState().config);
  const services: HostServices = {
    engine,
    settings,
    logs: new MemoryLogRing(),
    pushToWindows,
    showNotice: notifyUser,
    broadcastState(state) {
      pushToWindows("state:changed", state);
      tray.refresh();
    },
    pushConfigToBackend: (options) => configDelivery.send(options),
  };
  const tray = new AppTray(engine, createTrayActions(services, mainWindow));
  return { ...services, mainWindow, tray };
}

/** What the tray's menu does; no item asks for a confirmation. */
function createTrayActions(host: HostServices, mainWindow: MainWindow): TrayActions {
  return {
    isTrading: () => host.settings.getState().config.enableTrading,
    openWindow: () => mainWindow.show(),
    setTrading: (enableTrading) => void tryToChangeConfig(host, { enableTrading }),
    // With its powers over the account, an agent that places no orders could still start the engines.
    stopAgents: () =>
      void tryToChangeConfig(host, {
        mcpTradeMode: "off",
        autopilotEnabled: false,
        mcpAllowLiveSwitches: false,
      }),
    quit: () => app.quit(),
  };
}

function pushToWindows(push: HostPush, payload: unknown): void {
  for (const window of BrowserWindow.getAllWindows()) {
    if (!window.isDestroyed()) window.webContents.send(push, payload);
  }
}
