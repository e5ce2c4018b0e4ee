import { closeSync, existsSync, fsyncSync, mkdirSync, openSync, statSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { accountPaperPatch } from "#model/config/accountMode";
import { type AppConfig, type ConfigPatch, defaultConfig } from "#model/config/appConfig";
import { isProtectedConfigKey } from "#model/config/configKeyGroups";
import { dropMistypedValues } from "#model/config/dropMistypedValues";
import { normalizeConfig } from "#model/config/normalizeConfig";
import { stopsIn } from "#model/config/stopsIn";
import type { StrategyProfile } from "#model/profiles/strategyProfile";
import { type AppState, defaultAppState } from "#model/state/appState";
import { filterKeys } from "#model/values/filterKeys";
import { freezeDeep } from "#model/values/freezeDeep";
import { isEmptyObject } from "#model/values/isEmptyObject";
import type { SettingsStore } from "../hostServices";
import { renameWithRetry } from "../renameWithRetry";
import { holdsSettings, readStateFile } from "./readStateFile";
import { type Report, SettingsCopies } from "./settingsCopies";
import { vaultSettingsPath } from "./vaultSettingsPath";

interface StoreOptions {
  dataFolder: string;
  /** Where the copy outside the data folder lies; null while there is no place for it. */
  vaultPath?: () => string | null;
  /** Receives the console lines about missing and damaged files. */
  report?: Report;
}

/** A disk that was full may have room again. */
const SAVE_AGAIN_MS = 10_000;

/** Keeps the settings in the account's data folder. Every state is frozen: a change makes a new one. */
export class FileSettingsStore implements SettingsStore {
  readonly #dataFolder: string;
  readonly #path: string;
  readonly #report: Report;
  readonly #copies: SettingsCopies;
  #state: AppState | null = null;
  /** Defaults that nobody chose must not replace what the vault holds. */
  #vaultMirrorArmed = false;
  /** The identity of the file that this process last read or wrote, which need not be parsed again. */
  #knownValidFile: string | null = null;
  /** Runs while a stop holds that could not be saved. */
  #saveAgainTimer: NodeJS.Timeout | undefined;

  constructor({ dataFolder, vaultPath, report = console.error }: StoreOptions) {
    this.#dataFolder = dataFolder;
    this.#path = join(dataFolder, "settings.json");
    this.#report = report;
    this.#copies = new SettingsCopies(this.#path, vaultPath ?? (() => vaultSettingsPath(dataFolder)), report);
  }

  /** The first call reads the files. It throws rather than begin anew over settings that it can't read. */
  getState(): AppState {
    this.#state ??= this.#loadAppState();
    return this.#state;
  }

  saveState(state: AppState): AppState {
    const content = stateAsJson(state);
    mkdirSync(this.#dataFolder, { recursive: true });
    const temporary = `${this.#path}.tmp`;
    writeFlushed(temporary, content);
    if (this.#hasValidFile()) this.#copies.keepBackup();
    this.#copies.dateAfterBackup(temporary);
    renameWithRetry(temporary, this.#path);
    flushFolder(this.#dataFolder);
    this.#knownValidFile = identityOf(this.#path);
    // Only now: a change that was refused must not reach the engine with the next one.
    this.#state = freezeDeep(state);
    clearTimeout(this.#saveAgainTimer);
    if (this.#vaultMirrorArmed) this.#copies.mirrorToVault();
    return state;
  }

  holdState(change: Partial<AppState>): void {
    this.#state = freezeDeep({ ...this.getState(), ...change });
  }

  patchConfig(patch: ConfigPatch, otherChanges?: Partial<AppState>): AppState {
    return this.replaceConfig({ ...this.getState().config, ...dropMistypedValues(patch) }, otherChanges);
  }

  replaceConfig(config: ConfigPatch, otherChanges?: Partial<AppState>): AppState {
    const state = this.getState();
    this.#vaultMirrorArmed = true;
    const next = normalizeConfig(config);
    try {
      return this.saveState({ ...state, ...otherChanges, config: next });
    } catch (error) {
      this.#holdStops(next);
      throw error;
    }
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

  /** Nobody shall need room on the disk to stop trading. */
  #holdStops(wanted: AppConfig): void {
    const state = this.getState();
    const stops = stopsIn(wanted, state.config);
    if (isEmptyObject(stops)) return;
    this.holdState(withConfig(state, stops));
    this.#saveAgainLater();
  }

  /** Until it is on the disk, the next start would trade again. */
  #saveAgainLater(): void {
    clearTimeout(this.#saveAgainTimer);
    this.#saveAgainTimer = setTimeout(() => {
      try {
        this.saveState(this.getState());
      } catch {
        this.#saveAgainLater();
      }
    }, SAVE_AGAIN_MS).unref();
  }

  #loadAppState(): AppState {
    mkdirSync(this.#dataFolder, { recursive: true });
    if (!existsSync(this.#path)) return this.#restoreMissingFile();
    try {
      const state = freezeDeep(this.#withLaterStops(readStateFile(this.#path)));
      this.#knownValidFile = identityOf(this.#path);
      this.#vaultMirrorArmed = true;
      return state;
    } catch (error) {
      return this.#recoverFrom(error);
    }
  }

  /** A backup of the folder, or a power cut, brings an older file back. What was stopped since stays stopped. */
  #withLaterStops(state: AppState): AppState {
    const later = this.#copies.readLaterVault();
    return later ? withConfig(state, stopsIn(later.config, state.config)) : state;
  }

  #restoreMissingFile(): AppState {
    const copy = this.#copies.readNewest("restore");
    if (!copy) return this.saveState(defaultAppState);
    this.#vaultMirrorArmed = true;
    this.#report(`settings.json missing — restored from ${copy.path}`);
    // Without the engine's records the whole folder was deleted. Whoever begins anew hasn't asked for real trading yet.
    const isFolderNew = !existsSync(join(this.#dataFolder, "data"));
    return this.saveState(isFolderNew ? withConfig(copy.state, accountPaperPatch) : copy.state);
  }

  /** The damaged file stays in its place until the next save. */
  #recoverFrom(error: unknown): AppState {
    this.#report("settings parse failed:", error);
    const isKept = this.#copies.keepDamagedFile();
    const copy = this.#copies.readNewest("recovery");
    if (copy) {
      this.#vaultMirrorArmed = true;
      this.#report(`recovered settings from ${copy.path}`);
    } else if (!isKept) {
      throw error;
    }
    return freezeDeep(copy?.state ?? defaultAppState);
  }

  /** A damaged file must not take the place of a good backup. */
  #hasValidFile(): boolean {
    const identity = identityOf(this.#path);
    return identity !== null && (identity === this.#knownValidFile || holdsSettings(this.#path));
  }
}

function withConfig(state: AppState, patch: ConfigPatch): AppState {
  return { ...state, config: normalizeConfig({ ...state.config, ...patch }) };
}

/** Changes whenever another process replaces the file or writes to it. */
function identityOf(path: string): string | null {
  const stats = statSync(path, { bigint: true, throwIfNoEntry: false });
  return stats ? `${stats.ino}:${stats.size}:${stats.mtimeNs}` : null;
}

/** Returns when the content is on the disk, where a power cut can't reach it. */
function writeFlushed(path: string, pieces: (string | Buffer)[]): void {
  const file = openSync(path, "w");
  try {
    for (const piece of pieces) writeFileSync(file, piece);
    fsyncSync(file);
  } finally {
    closeSync(file);
  }
}

/** Until then, a power cut brings back the file that had the name before: a stopped engine would trade again. */
export function flushFolder(path: string): void {
  try {
    const folder = openSync(path, "r");
    try {
      fsyncSync(folder);
    } finally {
      closeSync(folder);
    }
  } catch {
    // Windows and some file systems flush no folders.
  }
}

/** Found once in a state: only its own keys stand after two spaces, and no text holds a line break. */
const PROFILES_KEY = '\n  "customProfiles": ';

/** Profiles are most of the state and seldom change. A list never changes in place, so its text stays true. */
const profileTexts = new WeakMap<StrategyProfile[], Buffer>();

/** `JSON.stringify(state, null, 2)` in pieces, made quickly. */
function stateAsJson(state: AppState): (string | Buffer)[] {
  const text = JSON.stringify({ ...state, customProfiles: 0 }, null, 2);
  const start = text.indexOf(PROFILES_KEY) + PROFILES_KEY.length;
  return [text.slice(0, start), profilesAsJson(state.customProfiles), text.slice(start + 1)];
}

function profilesAsJson(profiles: StrategyProfile[]): Buffer {
  const known = profileTexts.get(profiles);
  if (known) return known;
  const text = Buffer.from(JSON.stringify(profiles, null, 2).replaceAll("\n", "\n  "));
  profileTexts.set(profiles, text);
  return text;
}
