/*
 * Keeps one table of folders by name, filled from the platform's conventions when the module
 * loads. `setPath` replaces or adds an entry, and later `getPath` calls see the change.
 */
import { existsSync } from "node:fs";
import { homedir } from "node:os";
import { join } from "node:path";
import type Electron from "electron";
import { program } from "./program";

type FolderName = Parameters<Electron.App["getPath"]>[0];

const { env, platform } = process;
const home = homedir();

const folders = new Map<FolderName, string>([
  ["appData", applicationsFolder()],
  ["userData", join(applicationsFolder(), program.title)],
  ["documents", userFolder("Documents")],
  ["videos", userFolder(platform === "darwin" ? "Movies" : "Videos")],
]);

export function getPath(name: FolderName): string {
  const folder = folders.get(name);
  // A name without an entry, or with an empty path, ends here, so callers never join onto nothing.
  if (!folder) throw new Error(`Failed to get '${name}' path`);
  return folder;
}

export function setPath(name: string, path: string): void {
  folders.set(name as FolderName, path);
}

/** Where the platform keeps the data of applications. */
function applicationsFolder(): string {
  if (platform === "darwin") return join(home, "Library", "Application Support");
  // With `||`, a variable that is set but empty counts as unset too.
  if (platform === "win32") return env.APPDATA || join(home, "AppData", "Roaming");
  return env.XDG_CONFIG_HOME || join(home, ".config");
}

function userFolder(name: string): string {
  const folder = join(home, name);
  // Checked once, at load: a folder that is created later is not noticed before the next start.
  return existsSync(folder) ? folder : home;
}
