import { chmodSync, mkdirSync } from "node:fs";
import { homedir } from "node:os";
import { dirname, join } from "node:path";
import { accountOfFolder } from "../accounts/accountOfFolder";

interface UserFolders {
  home: string;
  /** Windows' folder for data that stays on this computer. */
  localAppData?: string;
}

const OWNER_ONLY = 0o700;

/** Where systems keep the data of applications, from the user's home folder. */
const USUAL_PLACES = [".config", "Library/Application Support", "AppData/Roaming"];

/** Where an account's second copy of the settings lies, outside its data folder; null when it can't be had. */
export function vaultSettingsPath(dataFolder: string, folders: UserFolders = userFolders()): string | null {
  const { name, baseFolder } = accountOfFolder(dataFolder);
  const root = vaultRoot(baseFolder, folders);
  const folder = join(root, name || "default");
  try {
    mkdirSync(folder, { recursive: true, mode: OWNER_ONLY });
    // Earlier versions left the vault readable by every user.
    chmodSync(root, OWNER_ONLY);
    return join(folder, "settings.json");
  } catch {
    return null;
  }
}

function vaultRoot(baseFolder: string, { home, localAppData }: UserFolders): string {
  if (localAppData) return join(localAppData, "Tavrek Wendrel Vault");
  // Data kept elsewhere, as for a trial run, must not mix with the user's own vault.
  const parent = dirname(baseFolder);
  const isUsualPlace = USUAL_PLACES.some((place) => join(home, place) === parent);
  return join(isUsualPlace ? home : parent, ".tavrek-wendrel-vault");
}

function userFolders(): UserFolders {
  return { home: homedir(), localAppData: process.env.LOCALAPPDATA };
}
