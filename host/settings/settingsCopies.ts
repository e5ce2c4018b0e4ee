import { copyFileSync, existsSync, statSync } from "node:fs";
import type { AppState } from "#model/state/appState";
import { copyFile, keepFileAs } from "./fileCopies";
import { readStateFile } from "./readStateFile";

export type Report = (line: string, error?: unknown) => void;

interface FoundCopy {
  path: string;
  state: AppState;
}

/** The copies from which missing and damaged settings come back: the backup beside the file and the vault. */
export class SettingsCopies {
  constructor(
    private readonly settingsPath: string,
    private readonly vaultPath: () => string | null,
    private readonly report: Report,
  ) {}

  /** Keeps the present file; only for a save that replaces it at once. */
  keepBackup(): void {
    this.attempt(() => keepFileAs(this.settingsPath, this.backupPath()));
  }

  mirrorToVault(): void {
    this.attempt(() => {
      const path = this.vaultPath();
      if (path !== null) copyFile(this.settingsPath, path);
    });
  }

  /** Says whether the damaged file is safe, so that a save may replace it. */
  keepDamagedFile(): boolean {
    const path = `${this.settingsPath}.corrupt-${Date.now()}`;
    try {
      copyFileSync(this.settingsPath, path);
      this.report(`backed up corrupt settings to ${path}`);
      return true;
    } catch (error) {
      this.report("could not back up corrupt settings:", error);
      return false;
    }
  }

  /** The vault is one save ahead of the backup, unless a save could not reach it. */
  readNewest(purpose: "restore" | "recovery"): FoundCopy | null {
    const paths = [this.vaultPath(), this.backupPath()].filter(isThere);
    for (const path of paths.sort((a, b) => savedAt(b) - savedAt(a))) {
      try {
        return { path, state: readStateFile(path) };
      } catch (error) {
        this.report(`settings ${purpose} from ${path} failed:`, error);
      }
    }
    return null;
  }

  private backupPath(): string {
    return `${this.settingsPath}.bak`;
  }

  /** The settings themselves are safe without a copy, and the next save tries again. */
  private attempt(copy: () => void): void {
    try {
      copy();
    } catch {}
  }
}

function isThere(path: string | null): path is string {
  return path !== null && existsSync(path);
}

/** In whole milliseconds, which is what a copy keeps of its original's time. */
function savedAt(path: string): number {
  return statSync(path).mtime.getTime();
}
