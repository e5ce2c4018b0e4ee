/*
 * Answers requests about trading, balances, credentials and health, mostly by passing them to the
 * engine through `engineCall`. Each entry names the engine's method, shapes the page's arguments
 * in `params`, and gives in `whenDown` what to answer without an engine. Readings then fall back
 * to an empty or fixed record, while actions answer with a refusal. `account`, `health.check` and
 * `setEnabled` are written out by hand, and `setEnabled` only changes the settings.
 */
import { shell } from "electron";
import type { CredentialStatus, CredentialsByNetwork } from "#model/engine/credentials";
import { failResult, okResult } from "#model/results/resultEnvelope";
import { errorText } from "#model/values/errorText";
import { changeConfig } from "../changeSettings";
import { credentialsDown, dataDown, polydataDown, polymarketDown, tradingDown } from "../engineDown/ledger";
import { engineCall } from "./engineCall";
import { engineErrorText, throwIfUnreadable } from "./engineErrorText";
import type { GroupHandlers } from "./handlerTable";

type LedgerGroup = "trading" | "data" | "polydata" | "credentials" | "polymarket" | "health" | "paper";

const DEEP_CHECK_TIMEOUT_MS = 90_000;
const QUICK_CHECK_TIMEOUT_MS = 20_000;

const refuse = () => failResult("Backend not running");
const explain = (error: unknown) => failResult(errorText(error));

/** Money, signals and the state of the venue, as the engine's books and scanners know them. */
export const ledgerHandlers = {
  trading: {
    // Works without a running engine, since the switch lives in the settings. `Boolean` keeps any
    // other type that a page sends out of the saved config.
    async setEnabled(host, on) {
      await changeConfig(host, { enableTrading: Boolean(on) });
      return okResult();
    },
    cancelAllOpen: engineCall({
      method: "cancelAllOpen",
      whenDown: refuse,
      // The text is built from the engine's count: `canceled: 3` gives "Canceled 3 order(s)".
      answer: (reply) => okResult(reply, `Canceled ${reply.canceled} order(s)`),
      onError: explainUnlessUnknown,
    }),
    flatten: engineCall({
      method: "flatten",
      whenDown: refuse,
      answer: (reply) => okResult(reply, `Flattened ${reply.closed} order(s)`),
      onError: explainUnlessUnknown,
    }),
    status: engineCall({ method: "tradingStatus", whenDown: () => tradingDown.status }),
    collection: engineCall({ method: "collectionStats", whenDown: () => null }),
    exportData: engineCall({
      method: "exportResearch",
      timeoutMs: 120_000,
      whenDown: () => null,
      answer(reply) {
        // The folder opens only if the reply names one; the reply goes back to the page either
        // way.
        if (reply?.dir) shell.showItemInFolder(reply.dir);
        return reply;
      },
    }),
  },

  data: {
    // Without an engine the account is made up from the configured starting bankroll, read at the
    // time of the request.
    account: ({ engine, settings }) =>
      engine.isRunning()
        ? engine.request("account", {})
        : dataDown.account(settings.getState().config.startBankrollUsd),
    pnlSeries: engineCall({
      method: "pnlSeries",
      params: (sinceHours) => ({ sinceHours }),
      whenDown: () => [],
    }),
    positions: engineCall({ method: "positions", params: (filter) => filter || {}, whenDown: () => [] }),
    signals: engineCall({ method: "signals", params: (filter) => filter || {}, whenDown: () => [] }),
    scannerStats: engineCall({ method: "scannerStats", whenDown: () => dataDown.scannerStats }),
    botRuns: engineCall({
      method: "botRuns",
      // Leaves out what is not set, so ("mainnet", 0) sends `{ env: "mainnet" }`. A limit of 0
      // therefore means no limit given, not zero rows.
      params: (env, limit) => ({ ...(env && { env }), ...(limit && { limit }) }),
      whenDown: () => dataDown.botRuns,
    }),
  },

  polydata: {
    userPnl: engineCall({
      method: "dataUserPnl",
      params: (interval) => ({ interval }),
      whenDown: () => polydataDown.userPnl,
    }),
    resolutions: engineCall({
      method: "dataResolutions",
      params: (conditionIds) => ({ conditionIds: conditionIds ?? [] }),
      whenDown: () => polydataDown.resolutions,
    }),
    holders: engineCall({
      method: "dataHolders",
      params: (conditionId, limit) => ({ conditionId, limit }),
      whenDown: () => polydataDown.holders,
    }),
    biggestWinners: engineCall({
      method: "dataBiggestWinners",
      params: (period, category) => ({ period, category }),
      whenDown: () => polydataDown.biggestWinners,
    }),
  },

  credentials: {
    status: engineCall({
      method: "credentialStatus",
      whenDown: () => credentialsDown.status,
      answer: ofCurrentNetwork,
    }),
    statusAll: engineCall({ method: "credentialStatus", whenDown: () => credentialsDown.statusAll }),
    save: engineCall({
      method: "setCredentials",
      params: (payload) => payload ?? {},
      whenDown: refuse,
      // Drops the engine's reply, unlike `test` below, which hands its reply to `okResult`.
      answer: () => okResult(),
      onError: explain,
    }),
    test: engineCall({
      method: "testCredentials",
      // Without a network the request is an empty object, which leaves the choice to the engine.
      params: (env) => (env ? { env } : {}),
      whenDown: refuse,
      answer: (reply) => okResult(reply, "Connected to Polymarket"),
      onError: explain,
    }),
    clear: engineCall({
      method: "clearCredentials",
      params: (env) => (env ? { env } : {}),
      whenDown: refuse,
      answer: () => okResult(),
      onError: explain,
    }),
  },

  polymarket: {
    marketUrl: engineCall({
      method: "polymarketUrl",
      params: (reference) => reference ?? {},
      whenDown: () => polymarketDown.marketUrl,
    }),
  },

  health: {
    // A stopped engine and a failed or timed-out check both give `null`, so the page can't tell
    // them apart and never sees an error. The deep check gets 90 seconds, the quick one 20.
    async check({ engine }, sent) {
      if (!engine.isRunning()) return null;
      const deep = parseHealthCheckArgs(sent);
      const timeoutMs = deep ? DEEP_CHECK_TIMEOUT_MS : QUICK_CHECK_TIMEOUT_MS;
      return engine.request("healthCheck", { deep }, timeoutMs).catch(() => null);
    },
  },

  paper: {
    status: engineCall({
      method: "paperStatus",
      timeoutMs: 20_000,
      whenDown: () => null,
      // A failed reading looks the same as a stopped engine. `reset` below does report its
      // failure, because the user asked for a change.
      onError: () => null,
    }),
    reset: engineCall({
      method: "paperReset",
      whenDown: refuse,
      answer: (reply) => okResult(reply, "Paper account reset to its starting balance."),
      // An engine without this method would answer "Unknown method: paperReset"; the page gets the
      // fallback sentence instead. Other errors keep their own text.
      onError: (error) => failResult(engineErrorText(error, "The paper account could not be reset.")),
    }),
  },
} satisfies { [G in LedgerGroup]: GroupHandlers<G> };

function explainUnlessUnknown(error: unknown) {
  throwIfUnreadable(error);
  return explain(error);
}

/** Whether a page asks for the slow check, which tests the network too. */
function parseHealthCheckArgs(sent: unknown): boolean {
  // Accepts `true` or `{ deep: true }`. Anything else, even the string "true", gets the quick
  // check.
  return sent === true || (sent as { deep?: unknown } | null | undefined)?.deep === true;
}

/** An engine that knows no networks sends the record itself. */
function ofCurrentNetwork(reply: CredentialsByNetwork): CredentialStatus {
  // With `current: "mainnet"` this picks `reply.mainnet`. If `current` is missing, or names a
  // network without a record, the whole reply is returned.
  return (reply?.current && reply[reply.current]) || (reply as unknown as CredentialStatus);
}
