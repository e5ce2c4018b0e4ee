/*
 * Answers the pages' questions about the account, positions, signals, market data and the engine's
 * health. Most rows turn arguments into a named record and let `engineCall` choose between the
 * engine and an empty answer. The account and the health check are written out by hand, as the
 * first needs the settings while the engine is down and the second picks its timeout by what was
 * asked.
 */
import { engineCall } from "./engineCall";
import type { GroupHandlers } from "./handlerTable";

type DataGroup = "data" | "polydata" | "polymarket" | "health";

const NOT_RUNNING = "Backend is not running.";
const DEEP_CHECK_TIMEOUT_MS = 90_000;
const QUICK_CHECK_TIMEOUT_MS = 20_000;

/** What the engine's books and scanners know, and what the exchange publishes. */
export const dataHandlers = {
  data: {
    // Not a row of `engineCall`, whose `whenDown` gets no settings: the starting bankroll is the
    // one real figure in this answer, and `backendDown` marks the zeros as no true balance.
    account: ({ engine, settings }) =>
      engine.isRunning()
        ? engine.request("account", {})
        : {
            backendDown: true,
            cashUsd: 0,
            portfolioUsd: 0,
            totalUsd: 0,
            startBankrollUsd: settings.getState().config.startBankrollUsd,
            roiPct: 0,
            realizedPnlUsd: 0,
            unrealizedPnlUsd: 0,
            openCostUsd: 0,
            feesUsd: 0,
            wins: 0,
            losses: 0,
            winRate: 0,
            pendingCount: 0,
            openCount: 0,
            resolvedCount: 0,
            totalOpened: 0,
            byNetwork: { mainnet: { wins: 0, losses: 0, realizedPnl: 0 } },
          },
    pnlSeries: engineCall({
      method: "pnlSeries",
      // The page sends a bare number, which the engine takes under this name.
      params: (sinceHours) => ({ sinceHours }),
      whenDown: () => [],
    }),
    positions: engineCall({ method: "positions", whenDown: () => [] }),
    signals: engineCall({ method: "signals", whenDown: () => [] }),
    scannerStats: engineCall({
      method: "scannerStats",
      whenDown: () => ({
        whales: { total: 0, sent: 0, resolved: 0, winRate: 0 },
        momentum: { total: 0, sent: 0, resolved: 0, winRate: 0 },
        marketsTracked: 0,
        lastWhaleScanAt: null,
        lastMomentumScanAt: null,
        lastTradeScanAt: null,
      }),
    }),
    botRuns: engineCall({
      method: "botRuns",
      // Leaves out what is missing or falsy, since spreading undefined, 0 or an empty text adds no
      // key: "mainnet" with a limit of 0 becomes just `env`, and no arguments at all become an
      // empty record.
      params: (env, limit) => ({ ...(env && { env }), ...(limit && { limit }) }),
      whenDown: () => ({ runs: [], activeRunId: 0, activeRun: null }),
    }),
  },

  polydata: {
    userPnl: engineCall({
      method: "dataUserPnl",
      params: (interval) => ({ interval }),
      whenDown: () => ({ ok: false, message: NOT_RUNNING }),
    }),
    resolutions: engineCall({
      method: "dataResolutions",
      // A missing list is sent as an empty one.
      params: (conditionIds) => ({ conditionIds: conditionIds ?? [] }),
      // Besides the failure, the answer has an empty `resolutions`, so code that looks into it
      // before checking `ok` doesn't break. The two rows below do the same with their lists.
      whenDown: () => ({ ok: false, message: NOT_RUNNING, resolutions: {} }),
    }),
    holders: engineCall({
      method: "dataHolders",
      params: (conditionId, limit) => ({ conditionId, limit }),
      whenDown: () => ({ ok: false, message: NOT_RUNNING, holders: [] }),
    }),
    biggestWinners: engineCall({
      method: "dataBiggestWinners",
      params: (period, category) => ({ period, category }),
      whenDown: () => ({ ok: false, message: NOT_RUNNING, winners: [] }),
    }),
  },

  polymarket: {
    marketUrl: engineCall({ method: "polymarketUrl", whenDown: () => ({ url: "" }) }),
  },

  health: {
    async check({ engine }, sent) {
      // Null means that there is no report, whether the engine is down or, further below, the
      // check failed.
      if (!engine.isRunning()) return null;
      const deep = parseHealthCheckArgs(sent);
      // The deep check may take 90 seconds, the quick one 20.
      const timeoutMs = deep ? DEEP_CHECK_TIMEOUT_MS : QUICK_CHECK_TIMEOUT_MS;
      // Takes in every failure of the request, a timeout included, so a page can't tell a silent
      // engine from a stopped one by this answer.
      return engine.request("healthCheck", { deep }, timeoutMs).catch(() => null);
    },
  },
} satisfies { [G in DataGroup]: GroupHandlers<G> };

/** Whether a page asks for the slow check, which tests the network too. */
function parseHealthCheckArgs(sent: unknown): boolean {
  // Accepts a bare true or a record with `deep` set to true. Null, 1 or the text "true" ask for
  // the quick check, as both comparisons are strict.
  return sent === true || (sent as { deep?: unknown } | null | undefined)?.deep === true;
}
