import { app } from "electron";
import { accountArgs, accountNameFromArgs } from "../accounts/accountNames";
import { programArgs } from "../programArgs";

const LOGIN_SWITCH = "--autostart";
const LOGIN_SWITCHES = [LOGIN_SWITCH, "--hidden"];

/** Only Windows keeps such a list for the application; elsewhere nothing happens. */
export function applyStartAtLogin(enabled: boolean): void {
  if (process.platform !== "win32") return;
  try {
    const account = accountNameFromArgs(process.argv);
    app.setLoginItemSettings({
      openAtLogin: enabled,
      path: process.execPath,
      args: [...programArgs(), ...accountArgs(account), LOGIN_SWITCH],
      // An entry for each account: a shared one would be removed by the start of any that has this switched off.
      ...(account && { name: `Tavrek Wendrel (${account})` }),
    });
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
