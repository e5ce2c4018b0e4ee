import { copyDown, crypto15mDown, perpsDown, scriptsDown } from "../engineDown/automation";
import { engineCall } from "./engineCall";
import type { GroupHandlers } from "./handlerTable";
import { scriptFileHandlers } from "./scriptFileHandlers";

type AutomationGroup = "crypto15m" | "perps" | "copy" | "scripts";

/**
 * Milliseconds, as are the two below: one minute for the script documents, two for most backtests
 * and fifteen for those of perps.
 */
const DOCS_TIMEOUT_MS = 60_000;
const BACKTEST_TIMEOUT_MS = 120_000;
const PERPS_BACKTEST_TIMEOUT_MS = 900_000;
const HISTORY_LIMIT = 300;

/** The automatic engines and the user's scripts; what the engine must do for a script fails without one. */
export const automationHandlers = {
  crypto15m: {
    snapshot: engineCall({ method: "crypto15m", whenDown: crypto15mDown.snapshot }),
    status: engineCall({ method: "crypto15mStatus", whenDown: () => crypto15mDown.status }),
    history: engineCall({
      method: "c15History",
      // `??` replaces only a missing limit: no options give 300, while a limit of 0 is sent as 0.
      params: (options) => ({ limit: options?.limit ?? HISTORY_LIMIT }),
      whenDown: () => crypto15mDown.history,
    }),
    backtest: engineCall({
      method: "c15Backtest",
      // A page may ask without settings; the engine then gets an empty record, not undefined.
      params: (params) => params ?? {},
      timeoutMs: BACKTEST_TIMEOUT_MS,
      // Null tells the page that no backtest ran, which differs from a result without trades.
      whenDown: () => null,
    }),
    backtestMain: engineCall({
      method: "mainBacktest",
      params: (params) => params ?? {},
      timeoutMs: BACKTEST_TIMEOUT_MS,
      whenDown: () => null,
    }),
  },

  perps: {
    board: engineCall({ method: "perpsBoard", whenDown: perpsDown.board }),
    status: engineCall({ method: "perpsStatus", whenDown: () => null }),
    link: engineCall({ method: "perpsLink", whenDown: () => perpsDown.link }),
    unlink: engineCall({ method: "perpsUnlink", whenDown: () => perpsDown.unlink }),
    flatten: engineCall({
      method: "perpsFlatten",
      timeoutMs: 60_000,
      // `engineCall` returns this before it reaches the request, so nothing has been closed when a
      // page gets this answer.
      whenDown: () => perpsDown.flatten,
    }),
    cancelAll: engineCall({ method: "perpsCancelAll", whenDown: () => perpsDown.cancelAll }),
    backtest: engineCall({
      method: "perpsBacktest",
      params: (params) => params ?? {},
      timeoutMs: PERPS_BACKTEST_TIMEOUT_MS,
      // Unlike the other backtests here, this one answers with a prepared value and not with null.
      whenDown: () => perpsDown.backtest,
    }),
  },

  copy: {
    status: engineCall({ method: "copyStatus", whenDown: () => copyDown.status }),
  },

  scripts: {
    ...scriptFileHandlers,
    list: engineCall({ method: "scriptsList", whenDown: () => scriptsDown.list }),
    // No `whenDown` here or in the rows below: a change to a script must not look done when no
    // engine took it.
    save: ({ engine }, script) => engine.request("scriptSave", script ?? {}),
    delete: ({ engine }, id) => engine.request("scriptDelete", { id }),
    // The page sends its arguments by position and the engine takes them by name, so the keys of
    // this record must match what the engine's method expects.
    setEnabled: ({ engine }, id, enabled) => engine.request("scriptSetEnabled", { id, enabled }),
    setAssets: ({ engine }, id, assets) => engine.request("scriptSetAssets", { id, assets }),
    setDryRun: ({ engine }, id, dryRun) => engine.request("scriptSetDryRun", { id, dryRun }),
    shadowOrders: ({ engine }, id, limit) => engine.request("scriptShadowOrders", { id, limit }),
    validate: ({ engine }, code) => engine.request("scriptValidate", { code }),
    backtest: engineCall({
      method: "scriptBacktest",
      params: (params) => params ?? {},
      timeoutMs: BACKTEST_TIMEOUT_MS,
      whenDown: () => null,
    }),
    // The empty record fills the place of the parameters, so that the timeout lands in the third
    // one.
    contextPack: ({ engine }) => engine.request("scriptContextPack", {}, DOCS_TIMEOUT_MS),
    docs: ({ engine }) => engine.request("scriptApiDocs", {}, DOCS_TIMEOUT_MS),
  },
} satisfies { [G in AutomationGroup]: GroupHandlers<G> };
