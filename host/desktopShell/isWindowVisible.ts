import type { BrowserWindow } from "electron";

/** Whether the window is on the screen, in front of others or behind them. */
export function isWindowVisible(window: BrowserWindow | null): boolean {
  return Boolean(window?.isVisible() && !window.isMinimized());
}
