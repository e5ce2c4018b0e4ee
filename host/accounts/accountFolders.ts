import { existsSync, mkdirSync, readdirSync, renameSync } from "node:fs";
import { join } from "node:path";
import type { AccountListEntry, DesktopBridge } from "#model/bridge/desktopBridge";
import { errorText } from "#model/values/errorText";
import { vaultSettingsPath } from "../settings/vaultSettingsPath";
import {
  assertUsableAccountName,
  DEFAULT_ACCOUNT_NAME,
  isDefaultAccountName,
  sanitizeAccountName,
} from "./accountNames";

type CreateResult = Awaited<ReturnType<DesktopBridge["accounts"]["create"]>>;

/** The folders in which accounts keep their data, one for each named account. */
export class AccountFolders {
  /** The data folder of the default account. */
  readonly #baseFolder: string;
  /** The account of this process; empty for the default account. */
  readonly #ownName: string;

  constructor(baseFolder: string, ownName: string) {
    this.#baseFolder = baseFolder;
    this.#ownName = ownName;
  }

  get currentName(): string {
    return this.#ownName || DEFAULT_ACCOUNT_NAME;
  }

  /** Makes sure that the folder of this process's account is there, closed to other users of the computer. */
  openOwnFolder(): string {
    const folder = this.#ownName ? this.#folderOf(this.#ownName) : this.#baseFolder;
    mkdirSync(folder, { recursive: true, mode: 0o700 });
    return folder;
  }

  list(): AccountListEntry[] {
    const named = this.#folderNames().map((name) => ({
      name,
      current: name === this.#ownName,
      isDefault: false,
    }));
    return [{ name: DEFAULT_ACCOUNT_NAME, current: !this.#ownName, isDefault: true }, ...named];
  }

  create(wanted: unknown): CreateResult {
    const name = sanitizeAccountName(wanted);
    if (!name) return { ok: false, message: "Enter a name (letters, numbers, spaces, - or _)." };
    if (isDefaultAccountName(name)) return { ok: false, message: '"Default" is reserved.' };
    try {
      const folder = this.#folderOf(name);
      if (existsSync(folder)) return { ok: false, message: `An account named "${name}" already exists.` };
      setOldSettingsAside(folder);
      mkdirSync(folder, { recursive: true, mode: 0o700 });
      return { ok: true, name };
    } catch (error) {
      return { ok: false, message: errorText(error) };
    }
  }

  #folderOf(name: string): string {
    assertUsableAccountName(name);
    return join(this.#baseFolder, "accounts", name);
  }

  #folderNames(): string[] {
    try {
      return readdirSync(join(this.#baseFolder, "accounts"), { withFileTypes: true })
        .filter((entry) => entry.isDirectory())
        .map((entry) => entry.name);
    } catch {
      return [];
    }
  }
}

/** The vault outlives a deleted account. A new one of that name would take its settings, and trade by them. */
function setOldSettingsAside(folder: string): void {
  const path = vaultSettingsPath(folder);
  if (path !== null && existsSync(path)) renameSync(path, `${path}.before-${Date.now()}`);
}
