import { Menu, type MenuItemConstructorOptions, Tray } from "electron";
import type { EngineSupervisor } from "../hostServices";
import { loadTrayIcon } from "./appIcon";

export interface TrayActions {
  openWindow(): void;
  setTrading(isOn: boolean): void;
  stopAgents(): void;
  isTrading(): boolean;
  quit(): void;
}

const PRODUCT_NAME = "Tavrek Wendrel";

const separator: MenuItemConstructorOptions = { type: "separator" };

/** The icon that the application lives in while its window is hidden. */
export class AppTray {
  readonly #engine: EngineSupervisor;
  readonly #actions: TrayActions;
  #tray: Tray | null = null;

  constructor(engine: EngineSupervisor, actions: TrayActions) {
    this.#engine = engine;
    this.#actions = actions;
  }

  show(): void {
    if (this.#tray) return;
    this.#tray = new Tray(loadTrayIcon());
    // On macOS a click opens the menu.
    if (process.platform !== "darwin") {
      this.#tray.on("click", this.#actions.openWindow);
      this.#tray.on("double-click", this.#actions.openWindow);
    }
    this.refresh();
  }

  /** Menu and tooltip show the engine's status and settings as they are now. */
  refresh(): void {
    const status = trayStatusText(this.#engine);
    const isRunning = this.#engine.isRunning();
    this.#tray?.setToolTip(isRunning ? PRODUCT_NAME : `${PRODUCT_NAME} — ${status.toUpperCase()}`);
    this.#tray?.setContextMenu(Menu.buildFromTemplate(trayMenu(status, this.#actions)));
  }

  destroy(): void {
    this.#tray?.destroy();
    this.#tray = null;
  }
}

/** The engine's status in two or three words. */
export function trayStatusText(engine: Pick<EngineSupervisor, "info" | "recoveryState">): string {
  switch (engine.info().status) {
    case "running":
      return "backend running";
    case "starting":
    case "restarting":
      return "backend starting…";
    case "crashed": {
      const { gaveUp, retrying } = engine.recoveryState();
      return gaveUp || retrying ? "backend crashed — retrying" : "backend crashed";
    }
    case "stopped":
      return "backend stopped";
  }
}

function trayMenu(statusText: string, actions: TrayActions): MenuItemConstructorOptions[] {
  // An open menu may be out of date, and must not do the opposite of what it says.
  const isTrading = actions.isTrading();
  return [
    { label: "Open Tavrek Wendrel", click: actions.openWindow },
    separator,
    { label: `Status: ${statusText}`, enabled: false },
    separator,
    {
      label: `${isTrading ? "Pause" : "Resume"} main engine`,
      click: () => actions.setTrading(!isTrading),
    },
    { label: "Stop AI agents", click: actions.stopAgents },
    separator,
    { label: "Quit", click: actions.quit },
  ];
}
