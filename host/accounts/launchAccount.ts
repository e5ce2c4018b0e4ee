import { spawn } from "node:child_process";
import { once } from "node:events";
import type { DesktopBridge } from "#model/bridge/desktopBridge";
import { errorText } from "#model/values/errorText";
import { programArgs } from "../programArgs";
import { accountArgs, sanitizeAccountName } from "./accountNames";

type LaunchResult = Awaited<ReturnType<DesktopBridge["accounts"]["launch"]>>;

/** Starts the application once more, for another account; it lives on when this process ends. */
export async function launchAccount(name: unknown): Promise<LaunchResult> {
  try {
    assertOwnName(name);
    const child = spawn(process.execPath, [...programArgs(), ...accountArgs(name)], {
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

/** A folder that was renamed or copied by hand is listed, too, but its cleaned name can be that of another account. */
function assertOwnName(name: unknown): void {
  if (sanitizeAccountName(name) === (name ?? "")) return;
  throw new Error(
    `Rename the account's folder "${name}" first: only letters, numbers, spaces, - and _ can be opened.`,
  );
}
