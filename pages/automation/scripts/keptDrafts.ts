import { filterKeys } from "#model/values/filterKeys";
import { isRecord } from "#model/values/isRecord";
import { pageStorage } from "#ui/state/pageStorage";
import type { ReadableStore } from "#ui/state/store";
import type { ScriptDrafts } from "./scriptsState";

const STORAGE_KEY = "tavrek.scripts.drafts";
/** Storing a long script takes longer than a keystroke may. */
const STORING_DELAY_MS = 500;

/** Lets unsaved edits outlast the application, as far as page storage takes them. */
export function keepDrafts(store: ReadableStore<{ drafts: ScriptDrafts }>): void {
  let stored = store.getSnapshot().drafts;
  let isWaiting = false;
  const write = () => {
    isWaiting = false;
    const { drafts } = store.getSnapshot();
    // Another window may have stored newer edits of every script that this one has left alone since.
    const isChanged = (id: string) => drafts[id] !== stored[id];
    const others = filterKeys(readStoredDrafts(), (id) => !isChanged(id));
    pageStorage.write(STORAGE_KEY, JSON.stringify({ ...others, ...filterKeys(drafts, isChanged) }));
    stored = drafts;
  };
  store.subscribe(() => {
    if (isWaiting || store.getSnapshot().drafts === stored) return;
    isWaiting = true;
    setTimeout(write, STORING_DELAY_MS);
  });
  addEventListener("pagehide", () => isWaiting && write());
}

export function readStoredDrafts(): ScriptDrafts {
  try {
    const stored: unknown = JSON.parse(pageStorage.read(STORAGE_KEY) ?? "{}");
    return isRecord(stored) ? (filterKeys(stored, (_, edits) => isUnsavedEdits(edits)) as ScriptDrafts) : {};
  } catch {
    return {};
  }
}

function isUnsavedEdits(value: unknown): boolean {
  return isRecord(value) && typeof value.code === "string" && typeof value.base === "string";
}
