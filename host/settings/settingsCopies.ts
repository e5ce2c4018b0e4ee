import { copyFileSync, existsSync, linkSync, rmSync, statSync, utimesSync } from "node:fs";
import type { AppState } from "#model/state/appState";
import { renameWithRetry } from "../renameWithRetry";
import { readStateFile } from "./readStateFile";

export type Report = (line: string, error?: unknown) => void;

interface FoundCopy {
  path: string;
  state: AppState;
}

/** The copies from which missing and damaged settings come back: the backup beside the file and the vault. */
export class SettingsCopies {
  readonly #settingsPath: string;
  readonly #vaultPath: () => string | null;
  readonly #report: Report;

  constructor(settingsPath: string, vaultPath: () => string | null, report: Report) {
    this.#settingsPath = settingsPath;
    this.#vaultPath = vaultPath;
    this.#report = report;
  }

  /** Keeps the present file; only for a save that replaces it at once. */
  keepBackup(): void {
    this.#attempt(() => keepFileAs(this.#settingsPath, this.#backupPath()));
  }

  /** A clock that was set back must not make new settings look older than the backup. */
  dateAfterBackup(newSettingsPath: string): void {
    this.#attempt(() => {
      const backupTime = savedAt(this.#backupPath());
      const time = new Date(backupTime + 1);
      if (savedAt(newSettingsPath) < backupTime) utimesSync(newSettingsPath, time, time);
    });
  }

  mirrorToVault(): void {
    this.#attempt(() => {
      const path = this.#vaultPath();
      if (path !== null) copyFile(this.#settingsPath, path);
    });
  }

  /** Says whether the damaged file is safe, so that a save may replace it. */
  keepDamagedFile(): boolean {
    const path = `${this.#settingsPath}.corrupt-${Date.now()}`;
    try {
      copyFileSync(this.#settingsPath, path);
      this.#report(`backed up corrupt settings to ${path}`);
      return true;
    } catch (error) {
      this.#report("could not back up corrupt settings:", error);
      return false;
    }
  }

  /** The vault is one save ahead of the backup, unless a save could not reach it. */
  readNewest(purpose: "restore" | "recovery"): FoundCopy | null {
    const paths = [this.#vaultPath(), this.#backupPath()].filter(isExistingPath);
    for (const path of paths.sort((a, b) => savedAt(b) - savedAt(a))) {
      try {
        return { path, state: readStateFile(path) };
      } catch (error) {
        this.#report(`settings ${purpose} from ${path} failed:`, error);
      }
    }
    return null;
  }

  /** Null unless the vault was saved after the present file. */
  readLaterVault(): AppState | null {
    const path = this.#vaultPath();
    if (!isExistingPath(path) || savedAt(path) <= savedAt(this.#settingsPath)) return null;
    try {
      return readStateFile(path);
    } catch {
      return null;
    }
  }

  #backupPath(): string {
    return `${this.#settingsPath}.bak`;
  }

  /** The settings themselves are safe without a copy, and the next save tries again. */
  #attempt(copy: () => void): void {
    try {
      copy();
    } catch {}
  }
}

function isExistingPath(path: string | null): path is string {
  return path !== null && existsSync(path);
}

/** In whole milliseconds, which is what a copy keeps of its original's time. */
function savedAt(path: string): number {
  return statSync(path).mtime.getTime();
}

/** Copies over an older copy in one step: a full disk or a crash leaves the older one whole. */
function copyFile(from: string, to: string): void {
  replaceFile(to, (temporary) => copyWithTime(from, temporary));
}

/** As `copyFile`, for an original that is about to be replaced: its bytes stay, under the new name. */
function keepFileAs(from: string, to: string): void {
  replaceFile(to, (temporary) => {
    try {
      linkSync(from, temporary);
    } catch {
      // Some file systems have no hard links.
      copyWithTime(from, temporary);
    }
  });
}

function replaceFile(path: string, make: (temporary: string) => void): void {
  const temporary = `${path}.tmp`;
  rmSync(temporary, { force: true });
  make(temporary);
  renameWithRetry(temporary, path);
}

/** Of two copies, the one with the newer original holds the newer settings. */
function copyWithTime(from: string, to: string): void {
  const { atime, mtime } = statSync(from);
  copyFileSync(from, to);
  utimesSync(to, atime, mtime);
}
