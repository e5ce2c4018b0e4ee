import type { ScriptRecord } from "#model/engine/scripts";
import { filterKeys } from "#model/values/filterKeys";
import { isRecord } from "#model/values/isRecord";
import { pageStorage } from "#ui/state/pageStorage";
import { Store, useStore } from "#ui/state/store";

/** Unsaved edits */
interface ScriptDraft {
  code: string;
  /** The saved code that the user knows of: the one that the edits began with, or a later one that they were told of. */
  base: string;
}

/** By script id */
export type ScriptDrafts = Readonly<Record<string, ScriptDraft>>;

type SavedCode = Pick<ScriptRecord, "id" | "code">;

const STORAGE_KEY = "tavrek.scripts.drafts";
/** Storing a long script takes longer than a keystroke may. */
const STORING_DELAY_MS = 500;

export const scriptDrafts = new Store(readStoredDrafts());
keepDrafts(scriptDrafts);

/** What the editor shows. */
export function editorCode({ id, code }: SavedCode): string {
  return scriptDrafts.getSnapshot()[id]?.code ?? code;
}

/** The saved code that the user goes by. */
export function knownCode({ id, code }: SavedCode): string {
  return scriptDrafts.getSnapshot()[id]?.base ?? code;
}

/** Whether the editor shows other code than `code`. Renders only when that changes, not at each key. */
export function useIsEdited(script: SavedCode, code = script.code): boolean {
  return useStore(scriptDrafts, () => editorCode(script) !== code);
}

export function editDraft(script: SavedCode, code: string): void {
  setDraft(script.id, { code, base: knownCode(script) });
}

export function dropDraft(id: string): void {
  setDraft(id, undefined);
}

/** From now on, the edits may replace `saved`. They end if they are what was sent to be saved. */
export function noteSavedCode({ id, code: saved }: SavedCode, sent?: string): void {
  const draft = scriptDrafts.getSnapshot()[id];
  if (draft) setDraft(id, draft.code === sent ? undefined : { ...draft, base: saved });
}

/** Edits end once the engine holds them, whoever saved them. */
export function dropSavedDrafts(scripts: readonly SavedCode[]): void {
  const drafts = scriptDrafts.getSnapshot();
  for (const { id, code } of scripts) if (drafts[id]?.code === code) dropDraft(id);
}

function setDraft(id: string, draft: ScriptDraft | undefined): void {
  const { [id]: _replaced, ...others } = scriptDrafts.getSnapshot();
  scriptDrafts.set(draft ? { ...others, [id]: draft } : others);
}

/** Lets unsaved edits outlast the application, as far as page storage takes them. */
export function keepDrafts(drafts: Store<ScriptDrafts>): void {
  let stored = drafts.getSnapshot();
  let isWaiting = false;
  const write = () => {
    isWaiting = false;
    const newest = drafts.getSnapshot();
    // Another window may have stored newer edits of every script that this one has left alone since.
    const isChanged = (id: string) => newest[id] !== stored[id];
    const others = filterKeys(readStoredDrafts(), (id) => !isChanged(id));
    pageStorage.write(STORAGE_KEY, JSON.stringify({ ...others, ...filterKeys(newest, isChanged) }));
    stored = newest;
  };
  drafts.subscribe(() => {
    if (isWaiting || drafts.getSnapshot() === stored) return;
    isWaiting = true;
    setTimeout(write, STORING_DELAY_MS);
  });
  addEventListener("pagehide", () => isWaiting && write());
}

export function readStoredDrafts(): ScriptDrafts {
  try {
    const stored: unknown = JSON.parse(pageStorage.read(STORAGE_KEY) ?? "{}");
    return isRecord(stored) ? (filterKeys(stored, (_, edits) => isDraft(edits)) as ScriptDrafts) : {};
  } catch {
    return {};
  }
}

function isDraft(value: unknown): boolean {
  return isRecord(value) && typeof value.code === "string" && typeof value.base === "string";
}
