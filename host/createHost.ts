import { app } from "electron";
import { AppTray } from "./desktopShell/appTray";
import { createTrayActions } from "./desktopShell/createTrayActions";
import { MainWindow } from "./desktopShell/mainWindow";
import { pushToWindows } from "./desktopShell/pushToWindows";
import { showNotice } from "./desktopShell/showNotice";
import { MemoryLogRing } from "./events/memoryLogRing";
import { hostFolder } from "./hostFolder";
import type { HostServices } from "./hostServices";
import { FileSettingsStore } from "./settings/fileSettingsStore";
import { BackendSupervisor } from "./supervisor/backendSupervisor";
import { ConfigDelivery } from "./supervisor/configDelivery";
import { engineCrashNotice } from "./supervisor/engineCrashNotice";

/** The shared services and what the user sees of the host outside the pages. */
export interface DesktopHost extends HostServices {
  mainWindow: MainWindow;
  tray: AppTray;
}

/** Makes the parts of the host and joins them; none of them does anything yet. */
export function createHost(): DesktopHost {
  const dataFolder = app.getPath("userData");
  const settings = new FileSettingsStore({ dataFolder });
  const mainWindow = new MainWindow(settings);
  const tellUser: HostServices["showNotice"] = (notice) => {
    if (notice) showNotice(notice, () => mainWindow.show());
  };
  const engine = new BackendSupervisor({
    dataFolder,
    hostFolder,
    appVersion: app.getVersion(),
    isPackaged: app.isPackaged,
    resourcesFolder: process.resourcesPath,
    workingFolder: process.cwd(),
    notifyCrashed: () => tellUser(engineCrashNotice),
  });
  const configDelivery = new ConfigDelivery(engine, () => settings.getState().config);
  const services: HostServices = {
    engine,
    settings,
    logs: new MemoryLogRing(),
    pushToWindows,
    showNotice: tellUser,
    broadcastState(state) {
      pushToWindows("state:changed", state);
      tray.refresh();
    },
    pushConfigToBackend: (options) => configDelivery.send(options),
  };
  const tray = new AppTray(engine, createTrayActions(services, mainWindow));
  return { ...services, mainWindow, tray };
}
