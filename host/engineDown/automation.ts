/*
 * Supplies the replies for crypto, perps, copy trading and scripts when the backend is not
 * running: empty lists, zero totals and switches that are off, in the shapes the engine's own
 * replies have. Replies that carry a time are functions of the current time; the others are
 * constants, so a caller that changed one in place would change it for later callers too.
 * `satisfies` checks those constants against the reply types while keeping their narrower types.
 */
import type { AutomationMethods } from "#model/engine/automation";
import type { PerpsBacktestResult } from "#model/engine/backtests";
import type { CopyStatus } from "#model/engine/copyTrading";
import type { Crypto15mSnapshot, Crypto15mStatus } from "#model/engine/crypto";
import type { PerpsBoard } from "#model/engine/perps";

const NOT_RUNNING = "Backend is not running.";

/**
 * One object answers five perps requests, so their refusals share one text and must be treated as
 * read-only.
 */
const PERPS_REFUSAL = { ok: false, message: NOT_RUNNING } satisfies PerpsBacktestResult;

export const crypto15mDown = {
  snapshot: (now: string): Crypto15mSnapshot => ({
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
  status: {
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
  } satisfies Crypto15mStatus,
  history: { rows: [] } satisfies AutomationMethods["c15History"]["reply"],
};

export const perpsDown = {
  // The board holds its time as a number while the crypto snapshot keeps the text, hence the
  // parsing: "1970-01-01T00:00:01Z" becomes 1000. Text that is no date would give NaN.
  board: (now: string): PerpsBoard => ({
    ok: false,
    error: NOT_RUNNING,
    markets: [],
    poolPerMarketUsd: 0,
    dailyPoolUsd: 0,
    activeMarkets: 0,
    exchangeVol7dUsd: 0,
    volumeCoverage: 0,
    makerVol7dNeededUsd: 0,
    myQuoteScore: 0,
    fetchedAt: Date.parse(now),
  }),
  link: PERPS_REFUSAL,
  unlink: PERPS_REFUSAL,
  flatten: PERPS_REFUSAL,
  cancelAll: PERPS_REFUSAL,
  backtest: PERPS_REFUSAL,
};

export const copyDown = {
  status: {
    enabled: false,
    authed: false,
    trading: false,
    wallets: [],
    openCopies: 0,
    todayPnlUsd: 0,
    lossLimitHit: false,
    sizing: { mode: "fixed", fixedUsd: 10, balancePct: 0.02 },
    maxConcurrent: 10,
    entryMaxCents: 95,
  } satisfies CopyStatus,
};

export const scriptsDown = {
  list: { scripts: [] } satisfies AutomationMethods["scriptsList"]["reply"],
};
