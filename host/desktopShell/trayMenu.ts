/*
 * Builds the tray's menu template and the status text for it. The caller passes the text in and
 * supplies the actions that the entries run, so nothing here changes the engine itself.
 */
import type { MenuItemConstructorOptions } from "electron";
import type { EngineSupervisor } from "../hostServices";

export interface TrayActions {
  openWindow(): void;
  toggleTrading(): void;
  stopAgents(): void;
  isTrading(): boolean;
  quit(): void;
}

const separator: MenuItemConstructorOptions = { type: "separator" };

/** How the engine does, in two or three words. */
export function trayStatusText(engine: Pick<EngineSupervisor, "info" | "recoveryState">): string {
  // Both "starting" and "restarting" read the same; the recovery state is asked for only after a
  // crash.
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

/**
 * The status and the "Pause" or "Resume" label are fixed when the template is built, so a change
 * shows only in a newly built menu. The actions are handed over as bare functions and can't rely
 * on `this`.
 */
export function trayMenu(statusText: string, actions: TrayActions): MenuItemConstructorOptions[] {
  return [
    { label: "Open Tavrek Wendrel", click: actions.openWindow },
    separator,
    { label: `Status: ${statusText}`, enabled: false },
    separator,
    { label: `${actions.isTrading() ? "Pause" : "Resume"} main engine`, click: actions.toggleTrading },
    { label: "Stop AI agents", click: actions.stopAgents },
    separator,
    { label: "Quit", click: actions.quit },
  ];
}
