import type { ShownScript } from "#model/bridge/desktopBridge";
import type { ScriptRecord } from "#model/engine/scripts";
import { Store } from "#ui/state/store";
import { knownCode } from "./scriptDrafts";

export interface PendingChange {
  id: string;
  /** What the script is to become */
  patch: Partial<ScriptRecord>;
  answer: Promise<{ script: ScriptRecord }>;
}

/** What the user saw of a script when they pressed; known once the changes before are answered. */
export type Seen = () => Promise<ShownScript>;

export const NOT_CONFIRMED_TEXT =
  "Nothing was done: the engine has not confirmed the change before this one.";

/** What waits for its answer. It outlives a visit, so that the next one can take a start back. */
export const pendingChanges = new Store<readonly PendingChange[]>([]);

export function withPending(script: ScriptRecord, pending: readonly PendingChange[]): ScriptRecord {
  return Object.assign({}, script, ...pending.map(({ id, patch }) => id === script.id && patch));
}

export function findPending(id: string, ...fields: (keyof ScriptRecord)[]): PendingChange | undefined {
  const pending = pendingChanges.getSnapshot();
  return pending.findLast((change) => change.id === id && fields.some((field) => field in change.patch));
}

export function dropPending(isDropped: (change: PendingChange) => boolean): void {
  pendingChanges.set(pendingChanges.getSnapshot().filter((change) => !isDropped(change)));
}

/** Goes by the engine's record, which may hold other white space than was sent. */
export function seenOf(script: ScriptRecord): Seen {
  const { id, assets, dryRun } = script;
  const known = { code: knownCode(script), assets };
  const edit = findPending(id, "code", "assets");
  return async () => {
    const { code, assets } = edit ? await edit.answer.then((answer) => answer.script, refuse) : known;
    // Nobody minds that an armed one is back in shadow.
    return { code, assets, ...(dryRun && { dryRun }) };
  };
}

function refuse(): never {
  throw new Error(NOT_CONFIRMED_TEXT);
}
