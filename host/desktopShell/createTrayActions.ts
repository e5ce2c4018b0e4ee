/*
 * Connects the tray's menu to the window, the settings and the application's exit; changes of
 * settings go through tryToChangeConfig, which reports a failure as a notice.
 */
import { app } from "electron";
import { tryToChangeConfig } from "../changeSettings";
import type { HostServices } from "../hostServices";
import type { MainWindow } from "./mainWindow";
import type { TrayActions } from "./trayMenu";

/** What the tray's menu does; nothing of it asks for a confirmation. */
export function createTrayActions(host: HostServices, mainWindow: MainWindow): TrayActions {
  const isTrading = () => host.settings.getState().config.enableTrading;
  return {
    isTrading,
    openWindow: () => mainWindow.show(),
    // Reads the setting at the click: true is saved as false, and false as true.
    toggleTrading: () => tryToChangeConfig(host, { enableTrading: !isTrading() }),
    stopAgents: () => tryToChangeConfig(host, { mcpTradeMode: "off", autopilotEnabled: false }),
    quit: () => app.quit(),
  };
}
