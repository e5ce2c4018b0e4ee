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
  // It leaves out the byte-order mark that some editors write, which `JSON.parse` refuses.
  const text = new TextDecoder().decode(readFileSync(path));
  const value: unknown = JSON.parse(text);
  const isSettings = isRecord(value) && Object.keys(defaultAppState).some((key) => Object.hasOwn(value, key));
  if (!isSettings) throw new Error("not a settings object");
  return value;
}
