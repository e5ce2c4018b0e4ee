import type { ScriptRecord } from "#model/engine/scripts";
import { tavrek } from "#ui/bridge";
import { Store } from "#ui/state/store";
import { isStarting, type ScriptRequests } from "./scriptsState";

/** They outlast the visit to the page that sent them. */
export const scriptRequests = new Store<ScriptRequests>({ pending: [], switched: {} });

/** Keeps `operation` among the pending ones until the task has ended. */
export async function trackRequest<Reply>(operation: string, task: () => Promise<Reply>): Promise<Reply> {
  changeRequests(({ pending }) => ({ pending: [...pending, operation] }));
  try {
    return await task();
  } finally {
    changeRequests(({ pending }) => ({ pending: pending.toSpliced(pending.indexOf(operation), 1) }));
  }
}

export function noteSwitch(id: string, isOn: boolean): void {
  changeRequests(({ switched }) => ({ switched: { ...switched, [id]: isOn } }));
}

/** Resolves to false when the user has taken it back meanwhile. */
export function startScript(id: string): Promise<boolean> {
  noteSwitch(id, true);
  return trackRequest(`enable ${id}`, async () => {
    await sendStart(id);
    return isStarting(scriptRequests.getSnapshot(), id);
  });
}

/** Within a tracked "enable": however late the engine takes it up, a script that shows as off ends off. */
export async function sendStart(id: string): Promise<{ script: ScriptRecord }> {
  const stop = () => tavrek.scripts.setEnabled(id, false);
  try {
    const reply = await tavrek.scripts.setEnabled(id, true);
    return isStarting(scriptRequests.getSnapshot(), id) ? reply : await stop();
  } catch (error) {
    void stop().catch(() => {});
    throw error;
  }
}

function changeRequests(change: (current: ScriptRequests) => Partial<ScriptRequests>): void {
  const current = scriptRequests.getSnapshot();
  scriptRequests.set({ ...current, ...change(current) });
}
