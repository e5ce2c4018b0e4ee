/*
 * Maps the requests of the `crypto15m` group to the engine and says what a page gets without one.
 * The snapshot and the status then have their full shape with idle values, the history is an empty
 * list and the backtests give null. `engineCall` decides between the two and applies the timeouts.
 */
import { engineCall } from "./engineCall";
import type { GroupHandlers } from "./handlerTable";

/**
 * Two minutes, in milliseconds.
 */
const BACKTEST_TIMEOUT_MS = 120_000;
const HISTORY_LIMIT = 300;

/** The crypto engine, and the backtests of what it and the main engine recorded. */
export const cryptoHandlers = {
  crypto15m: {
    snapshot: engineCall({
      method: "crypto15m",
      // `now` is the time of the request as an ISO text, made by `engineCall`. The empty `assets`
      // and the false `spotOk` show that no prices came with it.
      whenDown: (now) => ({
        fetchedAt: now,
        spotOk: false,
        spotSource: "unavailable",
        constants: {
          timeDelayMin: 8,
          entryThreshold: 0.95,
          entryMax: 0.98,
          exitThreshold: 0.4,
          minDeltaPct: 0,
          entryDiff: 0.02,
          directionMode: "favorite",
          entryStyle: "maker",
          hoursStartUtc: 0,
          hoursEndUtc: 24,
        },
        assets: [],
      }),
    }),
    status: engineCall({
      method: "crypto15mStatus",
      // Counts and amounts are zero and the lists empty, so a page can read the nested `sizing`
      // and `stats` without checking whether they exist.
      whenDown: () => ({
        enabled: false,
        authed: false,
        trading: false,
        orderSize: 1,
        maxConcurrent: 7,
        env: "mainnet",
        sizing: {
          mode: "fixed",
          balancePct: 0.02,
          maxLossPct: 0,
          balanceUsd: 0,
          estPriceCents: 0,
          estContracts: 1,
          estCostUsd: 0,
          note: "",
        },
        stats: { openCount: 0, wins: 0, losses: 0, realizedPnlUsd: 0, total: 0 },
        open: [],
        recent: [],
      }),
    }),
    history: engineCall({
      method: "c15History",
      // A missing limit becomes 300, but a limit of 0 passes as it is.
      params: (options) => ({ limit: options?.limit ?? HISTORY_LIMIT }),
      // Keeps the form of a real reply, so a page can go through `rows` either way.
      whenDown: () => ({ rows: [] }),
    }),
    backtest: engineCall({ method: "c15Backtest", timeoutMs: BACKTEST_TIMEOUT_MS, whenDown: () => null }),
    backtestMain: engineCall({
      method: "mainBacktest",
      timeoutMs: BACKTEST_TIMEOUT_MS,
      // There is no empty result to show here, so null says that nothing ran. Neither backtest has
      // `params`: the page's record passes unchanged, or as an empty one if it sent none.
      whenDown: () => null,
    }),
  },
} satisfies { crypto15m: GroupHandlers<"crypto15m"> };
