import { existsSync, readFileSync, renameSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { getPath } from "../app/folders";

/**
 * What pages in the user's own browsers store. Their origin is new at each start, so no browser would find it again.
 * The application's own window has a browser that does.
 */
export function readStoredForPages(): Record<string, string> {
  try {
    return readEntries();
  } catch {
    return {};
  }
}

/** Null removes the entry. Like a browser's own storage, it takes nothing while the disk is full. */
export function storeForPages(key: string, value: string | null): void {
  const temporary = `${storageFile()}.tmp`;
  try {
    const { [key]: _old, ...entries } = readEntries();
    if (value !== null) entries[key] = value;
    writeFileSync(temporary, JSON.stringify(entries), { mode: 0o600 });
    renameSync(temporary, storageFile());
  } catch (error) {
    console.error("what a page stores could not be written:", error);
  }
}

/** Fails for a file that this user may not read, so that nothing is written over it. */
function readEntries(): Record<string, string> {
  if (!existsSync(storageFile())) return {};
  const text = readFileSync(storageFile(), "utf8");
  try {
    return JSON.parse(text) ?? {};
  } catch {
    return {};
  }
}

function storageFile(): string {
  return join(getPath("userData"), "page-storage.json");
}
