import type { ShownScript } from "#model/bridge/desktopBridge";
import type { ScriptRecord } from "#model/engine/scripts";
import { Store } from "#ui/state/store";
import { knownCode } from "./scriptDrafts";

interface PendingChange {
  id: string;
  /** What the script is to become */
  patch: Partial<ScriptRecord>;
}

/** What waits for its answer. It outlives a visit, so that the next one can take a start back. */
export const pendingChanges = new Store<readonly PendingChange[]>([]);

/** The script as its controls show it. Until a save is answered, it is the old code that runs. */
export function withPending(script: ScriptRecord, pending: readonly PendingChange[]): ScriptRecord {
  const patches = pending.map(({ id, patch }) => id === script.id && patch);
  return Object.assign({}, script, ...patches, { code: script.code });
}

/** The code whose save is on its way */
export function pendingCode(id: string): string | undefined {
  const saves = pendingChanges
    .getSnapshot()
    .filter(({ id: savedId, patch }) => savedId === id && "code" in patch);
  return saves.at(-1)?.patch.code;
}

export function dropPending(isDropped: (change: PendingChange) => boolean): void {
  pendingChanges.set(pendingChanges.getSnapshot().filter((change) => !isDropped(change)));
}

/** What the user sees of a script. The host refuses their change once the script differs from this. */
export function shownOf(script: ScriptRecord): ShownScript {
  const { id, assets, dryRun } = script;
  // Who saw the script in shadow must not change one that is armed by now. The other way round, nothing is at risk.
  return { code: pendingCode(id) ?? knownCode(script), assets, ...(dryRun && { dryRun }) };
}
