/*
 * Answers requests about the accounts, positions, signals, market data, wallet and resets, mostly
 * by handing them to the world's ledger, positions, wallet and parts. Handlers that connect or
 * disconnect the wallet, or delete records, change the world first and then emit events, so
 * listeners that read it again find the new state. Requests that can't be met are refused with an
 * EngineRefusal, whose code travels with the message.
 */
import type { LedgerMethods } from "#model/engine/ledger";
import { describeCryptoConditions } from "../automation/crypto/cryptoStatus";
import { describeAccount, practiceRegion } from "../bot/accountSnapshot";
import { createRunLog } from "../bot/botRuns";
import { describeCollection } from "../bot/collectionStats";
import { createEquitySeries } from "../bot/equitySeries";
import { exportResearch } from "../bot/exportResearch";
import { createMainEngine } from "../bot/mainEngine";
import { createSignalFeed } from "../bot/signalFeed";
import { describeConnections } from "../connectionReport";
import { percentOf } from "../money/dollars";
import { resetAccount } from "../money/resetAccount";
import { listBiggestWinners } from "../venue/biggestWinners";
import { listResolutionStatuses } from "../venue/resolutionStatuses";
import { listTopHolders } from "../venue/topHolders";
import { describeVenuePnl } from "../venue/venuePnl";
import type { World } from "../world/world";
import type { DeletionScope } from "../world/worldCore";
import { EngineRefusal } from "./engineRefusal";
import type { MethodTable } from "./methodTable";

/**
 * Upper bound for the positions and signals lists, whatever limit the page asks for: 5000 becomes
 * 2000, while 300 stays 300.
 */
const MAX_ROWS = 2000;

export const ledgerMethods: MethodTable<keyof LedgerMethods> = {
  runOnce(world, { action }) {
    // Syncing positions is the one action served here; others are refused before anything runs.
    if (action !== "syncPositions") throw new EngineRefusal("unsupported", `The engine can't run ${action}.`);
    const changed = world.positions.walletSync.run();
    // Counted after the sync, so the summary tells the holdings as they are now, not as they were
    // before.
    const held = world.ledger.account("wallet").holdings().length;
    return { summary: `Read ${held} practice position(s), ${changed} changed` };
  },
  cancelAllOpen: (world) => ({ canceled: world.positions.cancelOrders() }),
  flatten: (world) => ({ closed: world.positions.closeAll() }),
  // The crypto conditions are added last, so they would replace a c15 field of the main engine's
  // status.
  tradingStatus: (world) => ({
    ...world.part(createMainEngine).status(),
    c15: describeCryptoConditions(world),
  }),
  collectionStats: describeCollection,
  exportResearch,

  account: describeAccount,
  pnlSeries: (world, { sinceHours = 24 }) => world.part(createEquitySeries).since(sinceHours),
  positions: (world, { limit = 500 }) => world.positions.list(Math.min(limit, MAX_ROWS)),
  signals: (world, { limit = 300 }) => world.part(createSignalFeed).list(Math.min(limit, MAX_ROWS)),
  scannerStats: (world) => {
    const signals = world.part(createSignalFeed);
    return {
      whales: signals.count("whale"),
      momentum: signals.count("momentum"),
      marketsTracked: world.markets.listOpen().length,
      ...lastScans(world),
    };
  },
  botRuns: (world, { limit = 100 }) => world.part(createRunLog).describe(limit),

  dataUserPnl: (world, { interval }) => describeVenuePnl(world, interval),
  dataResolutions: (world, { conditionIds = [] }) => listResolutionStatuses(world, conditionIds),
  dataHolders: (world, { conditionId, limit = 8 }) => listTopHolders(world, conditionId, limit),
  dataBiggestWinners: (world, { period, category }) => listBiggestWinners(world, period, category),

  // The network name is fixed; only the wallet's own status varies.
  credentialStatus: (world) => ({ current: "mainnet", mainnet: world.wallet.status() }),
  setCredentials(world, credentials) {
    world.wallet.connect(credentials);
    return announceWallet(world);
  },
  clearCredentials(world) {
    world.wallet.disconnect();
    return announceWallet(world);
  },
  testCredentials(world) {
    // Checked before the balance is read, so a missing wallet is refused rather than reported as
    // an empty one.
    if (!world.wallet.isConnected()) throw new EngineRefusal("no_credentials", "No wallet is connected.");
    const balanceUsd = world.ledger.account("wallet").cashUsd();
    // An empty balance is the only issue looked for. The same list serves as issues and
    // fatalIssues, so a single entry also makes ready false.
    const issues = balanceUsd > 0 ? [] : ["The practice wallet has no USDC balance."];
    return {
      balanceUsd,
      ready: issues.length === 0,
      issues,
      fatalIssues: issues,
      region: practiceRegion(world.now()),
    };
  },

  // Practice markets have no page of their own, so the link leads to the exchange and names the question.
  polymarketUrl: (world, { ticker, eventTicker }) => {
    // The event ticker wins; only without it is the market looked up by ticker for its event slug.
    // If neither gives a slug, no link is built.
    const slug = eventTicker || (ticker && world.markets.find(ticker)?.eventSlug);
    return { url: slug ? `https://polymarket.com/#practice-${encodeURIComponent(slug)}` : "" };
  },
  // Only a literal true asks for the deep check; a missing or merely truthy value doesn't.
  healthCheck: (world, { deep }) => describeConnections(world, deep === true),
  paperStatus(world) {
    const paper = world.ledger.account("paper");
    // Return is measured against deposits: 1000 deposited and 1050 in total is a gain of 50 on
    // 1000. With no deposits there is nothing to divide by, so the answer is null.
    const { cashUsd, totalUsd, depositedUsd } = paper.totals();
    return {
      cashUsd,
      equityUsd: totalUsd,
      returnPct: depositedUsd === 0 ? null : percentOf(totalUsd - depositedUsd, depositedUsd),
      openPositions: paper.holdings().length,
    };
  },
  paperReset: (world) => ({ cleared: resetAccount(world, "paper") }),
  factoryReset: (world) => deleteRecords(world, "everything"),
  clearHistory: (world) => deleteRecords(world, "history"),
};

/**
 * The event goes out after the deletion, so pages that reload on it don't read the old records.
 */
function deleteRecords(world: World, scope: DeletionScope) {
  const deleted = world.deleteRecords(scope);
  world.emit("data:reset", {});
  return { deleted };
}

/**
 * Call this after the wallet has changed, since authOk is read from it here. It serves both
 * connecting and disconnecting.
 */
function announceWallet(world: World): { saved: true } {
  world.emit("credentials:changed", {});
  world.emit("backend:authChanged", { authOk: world.wallet.isConnected() });
  return { saved: true };
}

/**
 * Scan times are computed from the clock and not recorded. now is called detached from the world,
 * so it must not rely on this.
 */
function lastScans({ now, config }: World) {
  const lastOf = (intervalSec: number) => {
    // At least one second, as an interval of 0 would divide by zero and toISOString throws on an
    // invalid date.
    const intervalMs = Math.max(1, intervalSec) * 1000;
    // Rounds down to a whole interval: with 60 seconds, 12:03:25 gives 12:03:00, and the answer
    // stays put until 12:04:00.
    return new Date(Math.floor(now() / intervalMs) * intervalMs).toISOString();
  };
  return {
    lastWhaleScanAt: lastOf(config.whaleScanInterval),
    lastMomentumScanAt: lastOf(config.momentumScanInterval),
    lastTradeScanAt: lastOf(config.tradeScanInterval),
  };
}
