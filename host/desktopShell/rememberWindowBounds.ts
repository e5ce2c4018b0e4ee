/*
 * Listens to a window's moves and resizes and writes its bounds into the stored state after 500 ms
 * without either.
 */
import type { BrowserWindow } from "electron";
import type { SettingsStore } from "../hostServices";

const QUIET_TIME_MS = 500;

/** Saves where the user puts the window, once it has come to rest. */
export function rememberWindowBounds(window: BrowserWindow, settings: SettingsStore): void {
  let timer: NodeJS.Timeout | undefined;
  const restartTimer = () => {
    clearTimeout(timer);
    timer = setTimeout(save, QUIET_TIME_MS);
  };
  const save = () => {
    // The window may have gone during the delay, and maximized bounds would replace the size to
    // return to.
    if (window.isDestroyed() || window.isMaximized() || window.isMinimized()) return;
    try {
      // The state is read at this moment, so changes made during the delay are kept.
      settings.saveState({ ...settings.getState(), windowBounds: window.getBounds() });
    } catch (error) {
      console.error("window bounds could not be saved:", error);
    }
  };
  window.on("move", restartTimer);
  window.on("resize", restartTimer);
}
