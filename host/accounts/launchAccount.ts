import { spawn } from "node:child_process";
import { once } from "node:events";
import { resolve } from "node:path";
import type { DesktopBridge } from "../../model/bridge/desktopBridge";
import { errorText } from "../errorText";
import { accountArgs } from "./accountNames";

type LaunchResult = Awaited<ReturnType<DesktopBridge["accounts"]["launch"]>>;

/** Starts the application once more, for another account; it lives on when this process ends. */
export async function launchAccount(name: unknown): Promise<LaunchResult> {
  try {
    const child = spawn(process.execPath, [...programArgs(), ...accountArgs(name)], {
      detached: true,
      stdio: "ignore",
    });
    child.unref();
    await once(child, "spawn");
    return { ok: true };
  } catch (error) {
    return { ok: false, message: errorText(error) };
  }
}

/** A development build is started as a program that is handed the application's path. */
function programArgs(): string[] {
  const [, path] = process.argv;
  return process.defaultApp && path ? [resolve(path)] : [];
}
