import { engineCall } from "./engineCall";
import type { GroupHandlers } from "./handlerTable";
import { scriptFileHandlers } from "./scriptFileHandlers";

const DOCS_TIMEOUT_MS = 60_000;
const BACKTEST_TIMEOUT_MS = 120_000;

/** The user's scripts; what the engine must do for one fails without an engine. */
export const scriptHandlers = {
  scripts: {
    ...scriptFileHandlers,
    list: engineCall({ method: "scriptsList", whenDown: () => ({ scripts: [] }) }),
    save: ({ engine }, script) => engine.request("scriptSave", script ?? {}),
    delete: ({ engine }, id) => engine.request("scriptDelete", { id }),
    setEnabled: ({ engine }, id, enabled) => engine.request("scriptSetEnabled", { id, enabled }),
    setAssets: ({ engine }, id, assets) => engine.request("scriptSetAssets", { id, assets }),
    setDryRun: ({ engine }, id, dryRun) => engine.request("scriptSetDryRun", { id, dryRun }),
    shadowOrders: ({ engine }, id, limit) => engine.request("scriptShadowOrders", { id, limit }),
    validate: ({ engine }, code) => engine.request("scriptValidate", { code }),
    backtest: engineCall({ method: "scriptBacktest", timeoutMs: BACKTEST_TIMEOUT_MS, whenDown: () => null }),
    contextPack: ({ engine }) => engine.request("scriptContextPack", {}, DOCS_TIMEOUT_MS),
    docs: ({ engine }) => engine.request("scriptApiDocs", {}, DOCS_TIMEOUT_MS),
  },
} satisfies { scripts: GroupHandlers<"scripts"> };
