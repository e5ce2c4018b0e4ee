import { existsSync } from "node:fs";
import { join } from "node:path";
import { app, shell } from "electron";
import { programArgs } from "../programArgs";
import { iconFiles } from "./appIcon";

/** By which Windows knows the application. */
export const APP_USER_MODEL_ID = "Tavrek.Wendrel";

const MENU_FOLDER = "Microsoft\\Windows\\Start Menu\\Programs";

/**
 * Windows shows notifications only of what stands in its Start menu. With the first one Electron would add itself
 * there, and open its own welcome page instead of a development build.
 */
export function writeStartMenuEntry(): void {
  const icon = iconFiles().find(existsSync);
  const args = programArgs().map((arg) => `"${arg}"`);
  try {
    shell.writeShortcutLink(join(app.getPath("appData"), MENU_FOLDER, "Tavrek Wendrel.lnk"), {
      target: process.execPath,
      args: args.join(" "),
      appUserModelId: APP_USER_MODEL_ID,
      toastActivatorClsid: app.toastActivatorCLSID,
      ...(icon && { icon, iconIndex: 0 }),
    });
  } catch {
    // The application works without it.
  }
}
