import { app } from "electron";
import type { ConfigPatch } from "../../model/config/appConfig";
import { changeConfig } from "../changeConfig";
import type { HostServices } from "../hostServices";
import type { MainWindow } from "./mainWindow";
import type { TrayActions } from "./trayMenu";

/** What the tray's menu does; nothing of it asks for a confirmation. */
export function createTrayActions(host: HostServices, mainWindow: MainWindow): TrayActions {
  const isTrading = () => host.settings.getState().config.enableTrading;
  const tryToChange = (patch: ConfigPatch) => {
    try {
      void changeConfig(host, patch);
    } catch (error) {
      console.error("the tray could not change the settings:", error);
    }
  };
  return {
    isTrading,
    openWindow: () => mainWindow.show(),
    toggleTrading: () => tryToChange({ enableTrading: !isTrading() }),
    stopAgents: () => tryToChange({ mcpTradeMode: "off", autopilotEnabled: false }),
    quit: () => app.quit(),
  };
}
