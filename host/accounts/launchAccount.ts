import { spawn } from "node:child_process";
import { once } from "node:events";
import type { DesktopBridge } from "#model/bridge/desktopBridge";
import { errorText } from "#model/values/errorText";
import { programArgs } from "../programArgs";
import { accountArgs, accountNameFromArgs, DEFAULT_ACCOUNT_NAME } from "./accountNames";

type LaunchResult = Awaited<ReturnType<DesktopBridge["accounts"]["launch"]>>;

/** Starts the application once more, for another account; it lives on when this process ends. */
export async function launchAccount(name: unknown): Promise<LaunchResult> {
  try {
    const args = accountArgs(name);
    const opened = accountNameFromArgs(args) || DEFAULT_ACCOUNT_NAME;
    // A folder that was renamed or copied by hand is listed, too, but its name may lead to another account.
    if (opened !== (name || DEFAULT_ACCOUNT_NAME)) {
      throw new Error(
        `No account can be named "${name}". Rename its folder first: up to 40 letters, numbers, spaces, - and _.`,
      );
    }
    const child = spawn(process.execPath, [...programArgs(), ...args], {
      detached: true,
      // Without Electron it has no tray icon, and prints how to quit it.
      stdio: ["ignore", "inherit", "ignore"],
    });
    child.unref();
    await once(child, "spawn");
    return { ok: true };
  } catch (error) {
    return { ok: false, message: errorText(error) };
  }
}
