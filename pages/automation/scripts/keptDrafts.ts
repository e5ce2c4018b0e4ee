import { filterKeys } from "#model/values/filterKeys";
import { isRecord } from "#model/values/isRecord";
import { pageStorage } from "#ui/state/pageStorage";
import { Store } from "#ui/state/store";
import type { ScriptDrafts } from "./scriptsState";

const STORAGE_KEY = "tavrek.scripts.drafts";
/** Storing a long script takes longer than a keystroke may. */
const STORING_DELAY_MS = 500;

let isStoring = false;

/** Unsaved edits outlast a visit to the page and, as far as page storage takes them, the application. */
export const keptDrafts = new Store<ScriptDrafts>(readStoredDrafts());
let lastDrafts = keptDrafts.getSnapshot();
keptDrafts.subscribe(() => {
  if (isStoring) return;
  isStoring = true;
  setTimeout(storeDrafts, STORING_DELAY_MS);
});
addEventListener("pagehide", () => isStoring && storeDrafts());

export function readStoredDrafts(): ScriptDrafts {
  try {
    const stored: unknown = JSON.parse(pageStorage.read(STORAGE_KEY) ?? "{}");
    return isRecord(stored) ? (filterKeys(stored, (_, edits) => isUnsavedEdits(edits)) as ScriptDrafts) : {};
  } catch {
    return {};
  }
}

function storeDrafts(): void {
  isStoring = false;
  const drafts = keptDrafts.getSnapshot();
  // Another window may have stored newer edits of every script that this one has left alone since.
  const isChanged = (id: string) => drafts[id] !== lastDrafts[id];
  const others = filterKeys(readStoredDrafts(), (id) => !isChanged(id));
  pageStorage.write(STORAGE_KEY, JSON.stringify({ ...others, ...filterKeys(drafts, isChanged) }));
  lastDrafts = drafts;
}

function isUnsavedEdits(value: unknown): boolean {
  return isRecord(value) && typeof value.code === "string" && typeof value.base === "string";
}
