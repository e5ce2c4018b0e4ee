import type {
  BacktestRequest,
  CryptoBacktestResult,
  PerpsBacktestRequest,
  PerpsBacktestResult,
} from "./backtests";
import type { CopyStatus } from "./copyTrading";
import type { Crypto15mSnapshot, Crypto15mStatus, CryptoTradeRecord } from "./crypto";
import type { NoParams } from "./noParams";
import type { PerpsActionResult, PerpsBoard, PerpsStatus } from "./perps";
import type {
  ScriptApiDocs,
  ScriptBacktestReport,
  ScriptBacktestRequest,
  ScriptDraft,
  ScriptRecord,
  ScriptSaveResult,
  ScriptValidation,
  ShadowOrder,
} from "./scripts";

/** Parameters are partial where a page may ask without any: the host then sends an empty record. */
export interface AutomationMethods {
  crypto15m: { params: NoParams; reply: Crypto15mSnapshot };
  crypto15mStatus: { params: NoParams; reply: Crypto15mStatus };
  c15History: { params: { limit: number }; reply: { rows: CryptoTradeRecord[] } };
  /** Within 2 minutes, as `mainBacktest` and `scriptBacktest`. */
  c15Backtest: { params: Partial<BacktestRequest>; reply: CryptoBacktestResult };
  mainBacktest: { params: Partial<BacktestRequest>; reply: CryptoBacktestResult };

  perpsBoard: { params: NoParams; reply: PerpsBoard };
  perpsStatus: { params: NoParams; reply: PerpsStatus };
  /** For 7 days. Renew the trading key while you run, and take the quotes off the book before it ends. */
  perpsLink: { params: NoParams; reply: PerpsActionResult };
  /** Takes the quotes off the book first; without the key nobody can. Positions stay open. */
  perpsUnlink: { params: NoParams; reply: PerpsActionResult };
  /** Closes every position, with orders that only reduce and go at most 0.5 % through the touch. Refuse it in Paper. */
  perpsFlatten: { params: NoParams; reply: PerpsActionResult };
  perpsCancelAll: { params: NoParams; reply: PerpsActionResult };
  /** Within 15 minutes. */
  perpsBacktest: { params: Partial<PerpsBacktestRequest>; reply: PerpsBacktestResult };

  copyStatus: { params: NoParams; reply: CopyStatus };

  scriptsList: { params: NoParams; reply: { scripts: ScriptRecord[] } };
  /** Stores code with errors, too, but switches its script off. A new script is off and in shadow. */
  scriptSave: { params: Partial<ScriptDraft>; reply: ScriptSaveResult };
  scriptDelete: { params: { id: string }; reply: { ok: boolean } };
  scriptSetEnabled: { params: { id: string; enabled: boolean }; reply: { script: ScriptRecord } };
  /** Null offers the script every coin. */
  scriptSetAssets: { params: { id: string; assets: string[] | null }; reply: { script: ScriptRecord } };
  scriptSetDryRun: { params: { id: string; dryRun: boolean }; reply: { script: ScriptRecord } };
  scriptShadowOrders: { params: { id: string; limit: number }; reply: { orders: ShadowOrder[] } };
  scriptValidate: { params: { code: string }; reply: ScriptValidation };
  scriptBacktest: { params: Partial<ScriptBacktestRequest>; reply: ScriptBacktestReport };
  scriptContextPack: { params: NoParams; reply: { text: string } };
  scriptApiDocs: { params: NoParams; reply: ScriptApiDocs };
}
