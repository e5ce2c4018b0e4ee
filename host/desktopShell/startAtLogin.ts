import { app } from "electron";
import { programArgs } from "../programArgs";

const LOGIN_SWITCH = "--autostart";
const LOGIN_SWITCHES = [LOGIN_SWITCH, "--hidden"];

/** Only Windows keeps such a list for the application; elsewhere nothing happens. */
export function applyStartAtLogin(enabled: boolean): void {
  if (process.platform !== "win32") return;
  try {
    // Windows gets them as one line, in which a path may hold spaces.
    const args = [...programArgs().map((path) => `"${path}"`), LOGIN_SWITCH];
    app.setLoginItemSettings({ openAtLogin: enabled, path: process.execPath, args });
  } catch {
    // The application works without it.
  }
}

/** Whether the system started the application when the user logged in, rather than the user. */
export function isLoginStart(): boolean {
  return process.argv.some((arg) => LOGIN_SWITCHES.includes(arg)) || wasOpenedAtLogin();
}

function wasOpenedAtLogin(): boolean {
  try {
    return app.getLoginItemSettings().wasOpenedAtLogin;
  } catch {
    return false;
  }
}
