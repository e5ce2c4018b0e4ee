/*
 * Sends one message with its payload to the page of each window, passing over windows already
 * destroyed.
 */
import { BrowserWindow } from "electron";
import type { HostPush } from "#model/bridge/bridgeMembers";

/** Tells every page that is open. */
export function pushToWindows(push: HostPush, payload: unknown): void {
  for (const window of BrowserWindow.getAllWindows()) {
    if (!window.isDestroyed()) window.webContents.send(push, payload);
  }
}
