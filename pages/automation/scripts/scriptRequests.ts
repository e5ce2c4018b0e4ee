import { unknownOutcomeText } from "#ui/kit/toasts/friendlyError";
import { Store } from "#ui/state/store";
import { isUnderWay, type ScriptRequests } from "./scriptsState";

/** They outlast the visit to the page that sent them. */
export const scriptRequests = new Store<ScriptRequests>({ pending: [], wanted: {} });

/** Keeps `operation` among the pending ones until the task has ended. */
export async function trackRequest<Reply>(operation: string, task: () => Promise<Reply>): Promise<Reply> {
  changeRequests(({ pending }) => ({ pending: [...pending, operation] }));
  try {
    return await task();
  } finally {
    changeRequests(({ pending }) => ({ pending: pending.toSpliced(pending.indexOf(operation), 1) }));
  }
}

export function noteWish(operation: string, isWanted: boolean): void {
  changeRequests(({ wanted }) => ({ wanted: { ...wanted, [operation]: isWanted } }));
}

/** Within the tracked operation. The engine may take it up after the request that takes it back. */
export async function sendUnlessTakenBack<Reply>(
  operation: string,
  send: (isWanted: boolean) => Promise<Reply>,
): Promise<Reply> {
  const reply = await send(true);
  return isUnderWay(scriptRequests.getSnapshot(), operation) ? reply : send(false);
}

/** For what makes a script trade at once: it must not read as failed while nobody knows. */
export async function tellIfUnknown<Reply>(change: Promise<Reply>): Promise<Reply> {
  try {
    return await change;
  } catch (error) {
    const text = unknownOutcomeText(error, "Scripts");
    throw text ? new Error(text) : error;
  }
}

function changeRequests(change: (current: ScriptRequests) => Partial<ScriptRequests>): void {
  const current = scriptRequests.getSnapshot();
  scriptRequests.set({ ...current, ...change(current) });
}
