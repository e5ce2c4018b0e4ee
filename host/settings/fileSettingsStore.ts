import { existsSync, mkdirSync, renameSync, statSync } from "node:fs";
import { join } from "node:path";
import { type ConfigPatch, defaultConfig } from "#model/config/appConfig";
import { isProtectedConfigKey } from "#model/config/configKeyGroups";
import { normalizeConfig } from "#model/config/normalizeConfig";
import { type AppState, defaultAppState } from "#model/state/appState";
import { filterKeys } from "#model/values/filterKeys";
import { freezeDeep } from "#model/values/freezeDeep";
import type { SettingsStore } from "../hostServices";
import { holdsSettings, readStateFile } from "./readStateFile";
import { type Report, SettingsCopies } from "./settingsCopies";
import { stateAsJson } from "./stateAsJson";
import { vaultSettingsPath } from "./vaultSettingsPath";
import { writeFlushed } from "./writeFlushed";

interface StoreOptions {
  dataFolder: string;
  /** Where the copy outside the data folder lies; null while there is no place for it. */
  vaultPath?: () => string | null;
  /** Hears what became of missing and damaged files. */
  report?: Report;
}

/** Keeps the settings in the account's data folder. Every state is frozen: a change makes a new one. */
export class FileSettingsStore implements SettingsStore {
  private readonly dataFolder: string;
  private readonly path: string;
  private readonly report: Report;
  private readonly copies: SettingsCopies;
  private state: AppState | null = null;
  /** Defaults that nobody chose must not replace what the vault holds. */
  private isVaultMirrorArmed = false;
  /** The settings file as this process last read or wrote it; it needs no second look. */
  private soundFile: string | null = null;

  constructor({ dataFolder, vaultPath, report = console.error }: StoreOptions) {
    this.dataFolder = dataFolder;
    this.path = join(dataFolder, "settings.json");
    this.report = report;
    this.copies = new SettingsCopies(this.path, vaultPath ?? (() => vaultSettingsPath(dataFolder)), report);
  }

  /** The first call reads the files. It throws rather than begin anew over settings that it can't read. */
  getState(): AppState {
    this.state ??= this.loadAppState();
    return this.state;
  }

  saveState(state: AppState): AppState {
    const content = stateAsJson(state);
    mkdirSync(this.dataFolder, { recursive: true });
    const draft = `${this.path}.tmp`;
    writeFlushed(draft, content);
    if (this.hasSoundFile()) this.copies.keepBackup();
    renameSync(draft, this.path);
    this.soundFile = identityOf(this.path);
    // Only now: a change that was refused must not reach the engine with the next one.
    this.state = freezeDeep(state);
    if (this.isVaultMirrorArmed) this.copies.mirrorToVault();
    return state;
  }

  patchConfig(patch: ConfigPatch, otherChanges?: Partial<AppState>): AppState {
    const changes = filterKeys(patch, (_, value) => value !== undefined);
    return this.replaceConfig({ ...this.getState().config, ...changes }, otherChanges);
  }

  replaceConfig(config: ConfigPatch, otherChanges?: Partial<AppState>): AppState {
    const state = this.getState();
    this.isVaultMirrorArmed = true;
    return this.saveState({ ...state, ...otherChanges, config: normalizeConfig(config) });
  }

  /** Back to the defaults; what belongs to the account rather than to a strategy stays. */
  resetConfig(): AppState {
    const kept = filterKeys(this.getState().config, isProtectedConfigKey);
    const noProfiles = {
      activeProfileId: null,
      activeCryptoProfileId: null,
      activeCopyProfileId: null,
      activePerpsProfileId: null,
    };
    return this.replaceConfig({ ...defaultConfig, ...kept }, noProfiles);
  }

  private loadAppState(): AppState {
    mkdirSync(this.dataFolder, { recursive: true });
    if (!existsSync(this.path)) return this.restoreMissingFile();
    try {
      const state = freezeDeep(readStateFile(this.path));
      this.soundFile = identityOf(this.path);
      this.isVaultMirrorArmed = true;
      return state;
    } catch (error) {
      return this.recoverFrom(error);
    }
  }

  private restoreMissingFile(): AppState {
    const copy = this.copies.readNewest("restore");
    if (copy) {
      this.isVaultMirrorArmed = true;
      this.report(`settings.json missing — restored from ${copy.path}`);
    }
    return this.saveState(copy?.state ?? defaultAppState);
  }

  /** The damaged file stays in its place until the next save. */
  private recoverFrom(error: unknown): AppState {
    this.report("settings parse failed:", error);
    const isKept = this.copies.keepDamagedFile();
    const copy = this.copies.readNewest("recovery");
    if (copy) {
      this.isVaultMirrorArmed = true;
      this.report(`recovered settings from ${copy.path}`);
    } else if (!isKept) {
      throw error;
    }
    return freezeDeep(copy?.state ?? defaultAppState);
  }

  /** A damaged file must not take the place of a good backup. */
  private hasSoundFile(): boolean {
    const identity = identityOf(this.path);
    return identity !== null && (identity === this.soundFile || holdsSettings(this.path));
  }
}

/** Changes whenever another process replaces the file or writes to it. */
function identityOf(path: string): string | null {
  const stats = statSync(path, { bigint: true, throwIfNoEntry: false });
  return stats ? `${stats.ino}:${stats.size}:${stats.mtimeNs}` : null;
}
