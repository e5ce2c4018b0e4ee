import type { ShownScript } from "#model/bridge/desktopBridge";
import { EngineError } from "#model/engine/engineError";
import { SCRIPT_CHANGED_TEXT } from "#model/texts/scriptChangedText";
import { engineCall } from "./engineCall";
import type { GroupHandlers, HandlerCall } from "./handlerTable";
import { inTurn } from "./inTurn";
import { scriptFileHandlers } from "./scriptFileHandlers";

const DOCS_TIMEOUT_MS = 60_000;
const BACKTEST_TIMEOUT_MS = 120_000;

/** What was asked last, by switch of a script: an earlier request that is still on its way no longer counts. */
const lastWishes = new Map<string, symbol>();

function noteWish(name: string): () => boolean {
  const wish = Symbol(name);
  lastWishes.set(name, wish);
  return () => lastWishes.get(name) === wish;
}

/** One at a time for each script, so that what is asked during a save goes by the new code. */
function changeScript<Reply>(
  host: HandlerCall,
  id: string | undefined,
  shown: ShownScript | undefined,
  send: () => Promise<Reply>,
) {
  return inTurn(`script ${id}`, async ({ engine }) => {
    const { scripts } = shown ? await engine.request("scriptsList", {}) : { scripts: [] };
    const script = scripts.find((each) => each.id === id);
    if (script && !isAsShown(script, shown)) throw new Error(SCRIPT_CHANGED_TEXT);
    return send();
  })(host);
}

function isAsShown(script: ShownScript, shown: ShownScript = {}): boolean {
  // The engine lists coins in an order of its own.
  const textOf = (value: unknown) => JSON.stringify(Array.isArray(value) ? value.toSorted() : value);
  return Object.entries(shown).every(
    ([name, value]) => textOf(value) === textOf(script[name as keyof ShownScript]),
  );
}

/** Turns on what lets a script trade, unless that is taken back before the engine has answered. */
function start<Reply>(
  host: HandlerCall,
  id: string,
  shown: ShownScript | undefined,
  name: string,
  set: (isOn: boolean) => Promise<Reply>,
) {
  const isWanted = noteWish(name);
  return changeScript(host, id, shown, async () => {
    if (isWanted()) {
      const reply = set(true);
      await Promise.allSettled([reply]);
      if (isWanted()) return reply;
    }
    // The engine may have taken the start up after the stop that followed it.
    return set(false);
  });
}

/** Goes at once. Without an answer, it goes again as soon as an engine reports that it runs. */
async function stop<Reply>(
  engine: HandlerCall["engine"],
  name: string,
  send: () => Promise<Reply>,
): Promise<Reply> {
  const isWanted = noteWish(name);
  try {
    return await send();
  } catch (error) {
    if (!(error instanceof EngineError)) {
      const unsubscribe = engine.onStatusChange(({ status }) => {
        if (status !== "running") return;
        unsubscribe();
        if (isWanted()) stop(engine, name, send).catch(() => {});
      });
    }
    throw error;
  }
}

/** The user's scripts; what the engine must do for one fails without an engine. */
export const scriptHandlers = {
  scripts: {
    ...scriptFileHandlers,
    list: engineCall({ method: "scriptsList", whenDown: () => ({ scripts: [] }) }),
    save: (host, script, shown) =>
      changeScript(host, script?.id, shown, () => host.engine.request("scriptSave", script ?? {})),
    delete({ engine }, id) {
      const send = () => engine.request("scriptDelete", { id });
      // What was never sent has failed, and must not be deleted later.
      return engine.isRunning() ? stop(engine, `delete ${id}`, send) : send();
    },
    setEnabled(host, id, enabled, shown) {
      const { engine } = host;
      const set = (isOn: boolean) => engine.request("scriptSetEnabled", { id, enabled: isOn });
      const name = `enable ${id}`;
      return enabled ? start(host, id, shown, name, set) : stop(engine, name, () => set(false));
    },
    setAssets: (host, id, assets, shown) =>
      changeScript(host, id, shown, () => host.engine.request("scriptSetAssets", { id, assets })),
    setDryRun(host, id, dryRun, shown) {
      const { engine } = host;
      const set = (isArmed: boolean) => engine.request("scriptSetDryRun", { id, dryRun: !isArmed });
      const name = `arm ${id}`;
      return dryRun ? stop(engine, name, () => set(false)) : start(host, id, shown, name, set);
    },
    shadowOrders: ({ engine }, id, limit) => engine.request("scriptShadowOrders", { id, limit }),
    validate: ({ engine }, code) => engine.request("scriptValidate", { code }),
    backtest: engineCall({ method: "scriptBacktest", timeoutMs: BACKTEST_TIMEOUT_MS, whenDown: () => null }),
    contextPack: ({ engine }) => engine.request("scriptContextPack", {}, DOCS_TIMEOUT_MS),
    docs: ({ engine }) => engine.request("scriptApiDocs", {}, DOCS_TIMEOUT_MS),
  },
} satisfies { scripts: GroupHandlers<"scripts"> };
