import { type ChildProcess, spawn } from "node:child_process";
import { mkdirSync } from "node:fs";
import { join } from "node:path";
import type { EngineCommand } from "./resolveBackendBin";

export interface EngineEnvironment {
  /** The account's data folder, which host and engine share. */
  dataFolder: string;
  appVersion: string;
}

const hasProcessGroups = process.platform !== "win32";
const ENGINE_FOLDERS = ["logs", "data", "credentials"];

export function launchEngine(
  { command, args, folder, env }: EngineCommand,
  { dataFolder, appVersion }: EngineEnvironment,
): ChildProcess {
  // The engine keeps wallet keys and tokens there: other users of this computer have no business in them.
  for (const name of ENGINE_FOLDERS) mkdirSync(join(dataFolder, name), { recursive: true, mode: 0o700 });
  const child = spawn(command, args, {
    cwd: folder,
    windowsHide: true,
    detached: hasProcessGroups,
    env: {
      ...process.env,
      ...env,
      TAVREK_WENDREL_USERDATA: dataFolder,
      TAVREK_APP_VERSION: appVersion,
      PYTHONUNBUFFERED: "1",
      PYTHONIOENCODING: "utf-8",
    },
  });
  if (hasProcessGroups) endWithGroup(child);
  return child;
}

/** Behind a script or a bundle, the engine is a child of its own, which would go on trading beside the next one. */
function endWithGroup(child: ChildProcess): void {
  child.kill = (signal = "SIGTERM") => {
    try {
      return child.pid !== undefined && process.kill(-child.pid, signal);
    } catch {
      // All of it has ended.
      return false;
    }
  };
  child.once("exit", () => child.kill("SIGKILL"));
}
