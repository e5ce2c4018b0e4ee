import type { ShownScript } from "#model/bridge/desktopBridge";
import { EngineError, UnreadableReplyError } from "#model/engine/engineError";
import type { ScriptRecord } from "#model/engine/scripts";
import { SCRIPT_CHANGED_TEXT } from "#model/texts/scriptChangedText";
import { engineCall } from "./engineCall";
import type { GroupHandlers, HandlerCall } from "./handlerTable";
import { inTurn } from "./inTurn";
import { scriptFileHandlers } from "./scriptFileHandlers";

const DOCS_TIMEOUT_MS = 60_000;
const BACKTEST_TIMEOUT_MS = 120_000;
const REPEAT_MS = 250;

/** The two that let a script trade, once both are on. */
const switches = {
  enabled: ({ engine }: HandlerCall, id: string, enabled: boolean) =>
    engine.request("scriptSetEnabled", { id, enabled }),
  armed: ({ engine }: HandlerCall, id: string, isArmed: boolean) =>
    engine.request("scriptSetDryRun", { id, dryRun: !isArmed }),
};

/** The code that was last sent for each script, and how the engine has stored it: white space may differ. */
const saves = new Map<string, { sent?: string; stored: string }>();

/** What the user asked for last, by switch of a script. */
const wishes = new Map<string, boolean>();

/** A stop goes at once, and again until it is answered. A start waits its turn, and goes only while it is wanted. */
async function setSwitch(
  host: HandlerCall,
  id: string,
  name: keyof typeof switches,
  isOn: boolean,
  shown?: ShownScript,
) {
  const wish = `${name} ${id}`;
  wishes.set(wish, isOn);
  const set = (value: boolean) => switches[name](host, id, value);
  const stop = async () => {
    try {
      return await set(false);
    } catch (error) {
      const repeat = () => wishes.get(wish) || stop().catch(() => {});
      if (isUnanswered(error)) setTimeout(repeat, REPEAT_MS);
      throw error;
    }
  };
  if (!isOn) return stop();
  return changeScript(host, id, shown, async () => {
    if (wishes.get(wish)) {
      const reply = set(true);
      await Promise.allSettled([reply]);
      if (wishes.get(wish)) return reply;
    }
    // The engine may have taken the start up after the stop that followed it.
    return stop();
  });
}

function isUnanswered(error: unknown): boolean {
  return !(error instanceof EngineError || error instanceof UnreadableReplyError);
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

function isAsShown(script: ScriptRecord, shown: ShownScript = {}): boolean {
  const save = saves.get(script.id);
  const known = save && save.sent === shown.code ? { ...shown, code: save.stored } : shown;
  // The engine lists coins in an order of its own.
  const textOf = (value: unknown) => JSON.stringify(Array.isArray(value) ? value.toSorted() : value);
  return Object.entries(known).every(
    ([name, value]) => textOf(value) === textOf(script[name as keyof ShownScript]),
  );
}

/** The user's scripts; what the engine must do for one fails without an engine. */
export const scriptHandlers = {
  scripts: {
    ...scriptFileHandlers,
    list: engineCall({ method: "scriptsList", whenDown: () => ({ scripts: [] }) }),
    save: (host, script, shown) =>
      changeScript(host, script?.id, shown, async () => {
        const reply = await host.engine.request("scriptSave", script ?? {});
        saves.set(reply.script.id, { sent: script?.code, stored: reply.script.code });
        return reply;
      }),
    async delete(host, id) {
      const isSent = host.engine.isRunning();
      try {
        return await host.engine.request("scriptDelete", { id });
      } catch (error) {
        // The user may go on with a script that is still there, but it must not trade on.
        if (isSent && isUnanswered(error)) setSwitch(host, id, "enabled", false).catch(() => {});
        throw error;
      }
    },
    setEnabled: (host, id, enabled, shown) => setSwitch(host, id, "enabled", enabled, shown),
    setAssets: (host, id, assets, shown) =>
      changeScript(host, id, shown, () => host.engine.request("scriptSetAssets", { id, assets })),
    setDryRun: (host, id, dryRun, shown) => setSwitch(host, id, "armed", !dryRun, shown),
    shadowOrders: ({ engine }, id, limit) => engine.request("scriptShadowOrders", { id, limit }),
    validate: ({ engine }, code) => engine.request("scriptValidate", { code }),
    backtest: engineCall({ method: "scriptBacktest", timeoutMs: BACKTEST_TIMEOUT_MS, whenDown: () => null }),
    contextPack: ({ engine }) => engine.request("scriptContextPack", {}, DOCS_TIMEOUT_MS),
    docs: ({ engine }) => engine.request("scriptApiDocs", {}, DOCS_TIMEOUT_MS),
  },
} satisfies { scripts: GroupHandlers<"scripts"> };
