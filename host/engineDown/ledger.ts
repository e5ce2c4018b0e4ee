/*
 * Supplies the replies about trading status, account, scanners, venue data and credentials for the
 * time when the backend is not running. Apart from the account, which needs the starting bankroll
 * from its caller, they are shared constants and must not be changed in place. Where a reply has a
 * message or a reason, it says that the backend is down.
 */
import type { CredentialStatus, CredentialsByNetwork } from "#model/engine/credentials";
import type { AccountSnapshot, BotRuns, ScannerStats } from "#model/engine/ledger";
import type { TradingStatus } from "#model/engine/tradingStatus";
import type { BiggestWinnersReply, HoldersReply, ResolutionsReply, VenuePnl } from "#model/engine/venueData";

const NOT_RUNNING = "Backend is not running.";

/**
 * The same object serves the single status and the mainnet entry of the status by network, so the
 * two can't disagree.
 */
const NO_CREDENTIALS: CredentialStatus = {
  env: "mainnet",
  hasWalletKey: false,
  hasApiCreds: false,
  address: "",
  addressPreview: "",
};

export const tradingDown = {
  status: {
    main: [{ id: "backend", label: "Backend running", state: "blocked", reason: "backend not running" }],
    mainFilterCounts: {},
    mainCandidates: 0,
    mainPlaced: 0,
    c15: { enabled: false, live: false, authed: false, env: "mainnet", blockReasons: {} },
  } satisfies TradingStatus,
};

export const dataDown = {
  // The starting bankroll is passed through, as it doesn't come from the engine. The return stays
  // 0 and is not derived: with a start of 1000 and a total of 0 it would read as a loss of 100%.
  // `backendDown` tells these zeros from those of an empty account.
  account: (startBankrollUsd: number): AccountSnapshot => ({
    backendDown: true,
    cashUsd: 0,
    portfolioUsd: 0,
    totalUsd: 0,
    startBankrollUsd,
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
  }),
  scannerStats: {
    whales: { total: 0, sent: 0, resolved: 0, winRate: 0 },
    momentum: { total: 0, sent: 0, resolved: 0, winRate: 0 },
    marketsTracked: 0,
    lastWhaleScanAt: null,
    lastMomentumScanAt: null,
    lastTradeScanAt: null,
  } satisfies ScannerStats,
  botRuns: { runs: [], activeRunId: 0, activeRun: null } satisfies BotRuns,
};

export const polydataDown = {
  userPnl: { ok: false, message: NOT_RUNNING } satisfies VenuePnl,
  resolutions: { ok: false, message: NOT_RUNNING, resolutions: {} } satisfies ResolutionsReply,
  holders: { ok: false, message: NOT_RUNNING, holders: [] } satisfies HoldersReply,
  biggestWinners: { ok: false, message: NOT_RUNNING, winners: [] } satisfies BiggestWinnersReply,
};

export const credentialsDown = {
  status: NO_CREDENTIALS,
  statusAll: { current: "mainnet", mainnet: NO_CREDENTIALS } satisfies CredentialsByNetwork,
};

export const polymarketDown = {
  marketUrl: { url: "" },
};
