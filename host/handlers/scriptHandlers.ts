import type { ScriptSaveResult } from "#model/engine/scripts";
import { trackScriptStop } from "../scriptStops";
import { engineCall } from "./engineCall";
import type { GroupHandlers, HandlerCall } from "./handlerTable";
import { scriptFileHandlers } from "./scriptFileHandlers";

const DOCS_TIMEOUT_MS = 60_000;
const BACKTEST_TIMEOUT_MS = 120_000;
const STILL_CHANGING_TEXT =
  "Nothing was changed: the engine is still busy with another change of this script. Look at the script again, then retry.";

/** Starts, new code and armings that the engine has yet to answer. */
const changes = new Set<{ id?: string; arms: boolean }>();

/**
 * Whoever arms a script goes by its code and by whether it is on, and who saves or starts one by whether it is armed.
 * Another window shows none of that before the engine has answered.
 */
async function changeScript<Reply>(change: { id?: string; arms: boolean }, send: () => Promise<Reply>) {
  if ([...changes].some(({ id, arms }) => id === change.id && arms !== change.arms)) {
    throw new Error(STILL_CHANGING_TEXT);
  }
  changes.add(change);
  try {
    return await send();
  } finally {
    changes.delete(change);
  }
}

/** Whether a script was last to be on, or to be armed, by request. */
const wishes = new Map<string, boolean>();

/** An engine that works side by side may take a start up after the stop that followed it. */
async function sendUnlessTakenBack<Reply>(
  wish: string,
  send: () => Promise<Reply>,
  takeBack: () => Promise<Reply>,
) {
  try {
    const reply = await send();
    if (wishes.get(wish)) return reply;
  } catch (error) {
    // An answer that can't be read says nothing of what was done.
    if (wishes.get(wish)) throw error;
  }
  return takeBack();
}

const STOP_ATTEMPTS = 5;
const STOP_PAUSE_MS = 2000;

/**
 * An engine that ends before it has answered may have started the script, or not stopped it, and its user is told that
 * it failed. So the next engine is told to `stop` it.
 */
async function stopIfEngineEnds<Reply>(
  engine: HandlerCall["engine"],
  stop: () => Promise<Reply>,
  send: () => Promise<Reply> = stop,
): Promise<Reply> {
  const wasRunning = engine.isRunning();
  try {
    return await send();
  } catch (error) {
    if (wasRunning && !engine.isRunning()) {
      const unsubscribe = engine.onStatusChange(({ status }) => {
        if (status !== "running") return;
        unsubscribe();
        void insistOnStop(engine, stop, STOP_ATTEMPTS);
      });
    }
    throw error;
  }
}

/** The next engine may refuse what it is asked while it starts. */
async function insistOnStop(
  engine: HandlerCall["engine"],
  stop: () => Promise<unknown>,
  attempts: number,
): Promise<void> {
  try {
    await stopIfEngineEnds(engine, stop);
  } catch {
    if (attempts > 1 && engine.isRunning())
      setTimeout(() => void insistOnStop(engine, stop, attempts - 1), STOP_PAUSE_MS);
  }
}

/** Whoever starts a script goes by what their window shows of it, and no engine has to say what another one changed. */
async function tellWindows<Reply extends Pick<ScriptSaveResult, "script">>(
  { pushToWindows }: HandlerCall,
  change: Promise<Reply>,
): Promise<Reply> {
  const reply = await change;
  const { id, enabled } = reply.script;
  // An error of its past is no news.
  pushToWindows("scripts:status", { id, enabled, lastError: null });
  return reply;
}

/** The user's scripts; what the engine must do for one fails without an engine. */
export const scriptHandlers = {
  scripts: {
    ...scriptFileHandlers,
    list: engineCall({ method: "scriptsList", whenDown: () => ({ scripts: [] }) }),
    save(host, script) {
      const send = () => tellWindows(host, host.engine.request("scriptSave", script ?? {}));
      return changeScript({ id: script?.id, arms: false }, send);
    },
    delete: ({ engine }, id) => trackScriptStop(() => engine.request("scriptDelete", { id })),
    setEnabled(host, id, enabled) {
      const send = (isOn: boolean) =>
        tellWindows(host, host.engine.request("scriptSetEnabled", { id, enabled: isOn }));
      const wish = `start ${id}`;
      wishes.set(wish, enabled);
      const stop = () => trackScriptStop(() => send(false));
      const start = () =>
        changeScript({ id, arms: false }, () => sendUnlessTakenBack(wish, () => send(true), stop));
      return stopIfEngineEnds(host.engine, stop, enabled ? start : undefined);
    },
    setAssets: (host, id, assets) =>
      tellWindows(host, host.engine.request("scriptSetAssets", { id, assets })),
    setDryRun(host, id, dryRun) {
      const send = (isArmed: boolean) =>
        tellWindows(host, host.engine.request("scriptSetDryRun", { id, dryRun: !isArmed }));
      const wish = `arm ${id}`;
      wishes.set(wish, !dryRun);
      const disarm = () => trackScriptStop(() => send(false));
      const arm = () =>
        changeScript({ id, arms: true }, () => sendUnlessTakenBack(wish, () => send(true), disarm));
      return stopIfEngineEnds(host.engine, disarm, dryRun ? undefined : arm);
    },
    shadowOrders: ({ engine }, id, limit) => engine.request("scriptShadowOrders", { id, limit }),
    validate: ({ engine }, code) => engine.request("scriptValidate", { code }),
    backtest: engineCall({ method: "scriptBacktest", timeoutMs: BACKTEST_TIMEOUT_MS, whenDown: () => null }),
    contextPack: ({ engine }) => engine.request("scriptContextPack", {}, DOCS_TIMEOUT_MS),
    docs: ({ engine }) => engine.request("scriptApiDocs", {}, DOCS_TIMEOUT_MS),
  },
} satisfies { scripts: GroupHandlers<"scripts"> };
