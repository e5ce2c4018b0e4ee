/*
 * Maps the automation requests onto the crypto, perps, copying and script modules. Some handlers
 * are the module functions themselves and receive the world with the whole parameter object;
 * others unpack the parameters or first fetch an engine, account or store through world.part. No
 * state is kept in the table, so whatever lasts between calls lives in the world.
 */
import type { AutomationMethods } from "#model/engine/automation";
import { backtestCrypto } from "../automation/backtests/backtestCrypto";
import { backtestMainEngine } from "../automation/backtests/backtestSignals";
import { createCopyEngine } from "../automation/copying/copyEngine";
import { describeCrypto } from "../automation/crypto/cryptoSnapshot";
import { describeCryptoStatus, listCryptoTrades } from "../automation/crypto/cryptoStatus";
import { backtestPerps } from "../automation/perps/backtestPerps";
import { createPerpsAccount } from "../automation/perps/perpsAccount";
import { describePerpsBoard } from "../automation/perps/perpsBoard";
import { createPerpsEngine } from "../automation/perps/perpsEngine";
import { describePerpsStatus } from "../automation/perps/perpsStatus";
import { backtestScript } from "../automation/scripts/backtestScript";
import {
  deleteScript,
  saveScript,
  setScriptAssets,
  setScriptDryRun,
  setScriptEnabled,
} from "../automation/scripts/changeScripts";
import { checkScript } from "../automation/scripts/checkScript";
import { describeScriptApi } from "../automation/scripts/describeApi";
import { describeScript } from "../automation/scripts/scriptRecord";
import { createScriptStore } from "../automation/scripts/scriptStore";
import { listShadowOrders } from "../automation/scripts/shadowOrders";
import { writeContextPack } from "../automation/scripts/writeContextPack";
import type { MethodTable } from "./methodTable";

/**
 * The mapped type demands a handler for each key of AutomationMethods, so a request added there
 * without an entry here fails type checking.
 */
export const automationMethods: MethodTable<keyof AutomationMethods> = {
  crypto15m: describeCrypto,
  crypto15mStatus: describeCryptoStatus,
  // The default replaces an undefined limit only; a null would be handed on as it is.
  c15History: (world, { limit = 300 }) => ({ rows: listCryptoTrades(world, limit) }),
  c15Backtest: backtestCrypto,
  mainBacktest: backtestMainEngine,

  perpsBoard: describePerpsBoard,
  perpsStatus: describePerpsStatus,
  perpsLink: (world) => world.part(createPerpsAccount).link(),
  perpsUnlink: (world) => world.part(createPerpsAccount).unlink(),
  perpsFlatten: (world) => world.part(createPerpsEngine).flatten(),
  perpsCancelAll: (world) => world.part(createPerpsEngine).cancelAll(),
  perpsBacktest: backtestPerps,

  copyStatus: (world) => world.part(createCopyEngine).describe(),

  // Stored scripts are turned into descriptions one by one, with the world at hand, so the page
  // doesn't receive the store's own records.
  scriptsList: (world) => ({
    scripts: world
      .part(createScriptStore)
      .list()
      .map((script) => describeScript(world, script)),
  }),
  scriptSave: saveScript,
  scriptDelete: (world, { id }) => deleteScript(world, id),
  scriptSetEnabled: (world, { id, enabled }) => setScriptEnabled(world, id, enabled),
  scriptSetAssets: (world, { id, assets }) => setScriptAssets(world, id, assets),
  scriptSetDryRun: (world, { id, dryRun }) => setScriptDryRun(world, id, dryRun),
  // The cut comes after the whole list is built: of 350 orders, the first 200 are answered, in the
  // order listShadowOrders gives them.
  scriptShadowOrders: (world, { id, limit = 200 }) => ({
    orders: listShadowOrders(world, id).slice(0, limit),
  }),
  // Without the fallback, missing code would be checked as the word "undefined"; String also turns
  // other values into text.
  scriptValidate: (world, { code }) => checkScript(world, String(code ?? "")),
  scriptBacktest: backtestScript,
  scriptContextPack: (world) => ({ text: writeContextPack(world) }),
  scriptApiDocs: describeScriptApi,
};
