import { readFileSync } from "node:fs";
import { type AppState, defaultAppState } from "#model/state/appState";
import { normalizeAppState } from "#model/state/normalizeAppState";
import { isRecord } from "#model/values/isRecord";

/** Throws when the file can't be read or holds no settings. */
export function readStateFile(path: string): AppState {
  return normalizeAppState(parseSettings(path));
}

export function holdsSettings(path: string): boolean {
  try {
    parseSettings(path);
    return true;
  } catch {
    return false;
  }
}

function parseSettings(path: string): unknown {
  const value: unknown = JSON.parse(readFileSync(path, "utf8"));
  const isSettings = isRecord(value) && Object.keys(defaultAppState).some((key) => Object.hasOwn(value, key));
  if (!isSettings) throw new Error("not a settings object");
  return value;
}
