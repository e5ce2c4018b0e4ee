import { Menu, Tray } from "electron";
import type { EngineSupervisor } from "../hostServices";
import { loadTrayIcon } from "./appIcon";
import { type TrayActions, trayMenu, trayStatusText } from "./trayMenu";

const PRODUCT_NAME = "Tavrek Wendrel";

/** The icon that the application lives in while its window is hidden. */
export class AppTray {
  private tray: Tray | null = null;

  constructor(
    private readonly engine: EngineSupervisor,
    private readonly actions: TrayActions,
  ) {}

  show(): void {
    if (this.tray) return;
    this.tray = new Tray(loadTrayIcon());
    this.tray.on("click", this.actions.openWindow);
    this.tray.on("double-click", this.actions.openWindow);
    this.refresh();
  }

  /** Menu and tooltip show the engine's status and settings as they are now. */
  refresh(): void {
    const status = trayStatusText(this.engine);
    const isRunning = this.engine.isRunning();
    this.tray?.setToolTip(isRunning ? PRODUCT_NAME : `${PRODUCT_NAME} — ${status.toUpperCase()}`);
    this.tray?.setContextMenu(Menu.buildFromTemplate(trayMenu(status, this.actions)));
  }

  destroy(): void {
    this.tray?.destroy();
    this.tray = null;
  }
}
