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

export function withPending(script: ScriptRecord, pending: readonly PendingChange[]): ScriptRecord {
  return Object.assign({}, script, ...pending.map(({ id, patch }) => id === script.id && patch));
}

export function isPending(id: string, field: keyof ScriptRecord): boolean {
  return pendingChanges.getSnapshot().some((change) => change.id === id && field in change.patch);
}

export function dropPending(isDropped: (change: PendingChange) => boolean): void {
  pendingChanges.set(pendingChanges.getSnapshot().filter((change) => !isDropped(change)));
}

/** What the user goes by who changes a script as the page shows it. */
export function shownOf(script: ScriptRecord): ShownScript {
  const { id, assets, dryRun } = script;
  const code = isPending(id, "code") ? script.code : knownCode(script);
  // Nobody minds that an armed one is back in shadow.
  return { code, assets, ...(dryRun && { dryRun }) };
}
