/*
 * Builds one flat snapshot of the wallet's money and of the record of wins and losses, computed
 * afresh from the world at each call. Closed positions are settled first, then the totals, the
 * active run and the midnight baseline are read, and the three profit figures are differences from
 * the same wallet total. While no wallet is connected, a block of nulls is laid over the balances
 * at the end, and the counts and trade results stay.
 */
import type { AccountSnapshot } from "#model/engine/ledger";
import { percentOf, roundCents } from "../money/dollars";
import type { World } from "../world/world";
import { createRunLog } from "./botRuns";
import { createEquitySeries } from "./equitySeries";
import { readBankrollUsd } from "./lifetimeLimit";
import { holdsContracts, isBotTrade } from "./positionRecord";
import { tallyResults } from "./tallyResults";

/** Without a wallet nobody can read what it holds; the record of its trades stays. */
const unknownBalances = {
  cashUsd: null,
  portfolioUsd: null,
  totalUsd: null,
  roiPct: null,
  unrealizedPnlUsd: null,
  openCostUsd: null,
  sessionBaselineUsd: null,
  sessionPnlUsd: null,
  sessionRoiPct: null,
  alltimeBaselineUsd: null,
  alltimePnlUsd: null,
  todayBaselineUsd: null,
  todayPnlUsd: null,
} satisfies Partial<AccountSnapshot>;

/** The wallet's account and the engines' record over it. */
export function describeAccount(world: World): AccountSnapshot {
  // The cash has their payout from the moment of the close on.
  world.positions.settleClosed();
  const wallet = world.ledger.account("wallet").totals();
  const run = world.part(createRunLog).active();
  const todayBaselineUsd = world.part(createEquitySeries).atMidnightUsd();

  // Read once and split by status below, so that the pending and the open count describe the same
  // moment.
  const open = world.positions.listOpen();
  // The two tallies filter differently: opened and resolved take in external positions, whereas
  // wins, losses and the realized profit leave them out. Wins plus losses can therefore be smaller
  // than resolvedCount.
  const { opened, resolved } = world.positions.tally((group) => !group.isSimulated);
  const { wins, losses, decidedPnlUsd } = world.positions.tally(
    ({ isSimulated, source }) => !isSimulated && source !== "external",
  );
  const resultsToday = tallyResults(world.positions.settledToday().filter(isBotTrade));
  // Measured against the deposits: with $1000 deposited and a total of $1050 this is 50, and
  // roiPct relates those 50 to the 1000.
  const alltimePnlUsd = roundCents(wallet.totalUsd - wallet.depositedUsd);
  const sessionPnlUsd = roundCents(wallet.totalUsd - run.startTotalUsd);

  // The spread at the end has to stay last, because its nulls overwrite the figures above it. With
  // a connected wallet the expression is false, and spreading false adds nothing.
  return {
    cashUsd: wallet.cashUsd,
    portfolioUsd: wallet.positionsUsd,
    totalUsd: wallet.totalUsd,
    startBankrollUsd: readBankrollUsd(world),
    roiPct: percentOf(alltimePnlUsd, wallet.depositedUsd),
    realizedPnlUsd: decidedPnlUsd,
    unrealizedPnlUsd: wallet.unrealizedUsd,
    openCostUsd: wallet.openCostUsd,
    feesUsd: wallet.feesUsd,
    wins,
    losses,
    winRate: percentOf(wins, wins + losses),
    pendingCount: open.filter(({ status }) => status === "submitted").length,
    openCount: open.filter(holdsContracts).length,
    resolvedCount: resolved,
    totalOpened: opened,
    byNetwork: { mainnet: { wins, losses, realizedPnl: decidedPnlUsd } },

    sessionRunId: run.id,
    sessionStartedAt: new Date(run.startedAt).toISOString(),
    sessionBaselineUsd: run.startTotalUsd,
    sessionPnlUsd,
    sessionRoiPct: percentOf(sessionPnlUsd, run.startTotalUsd),
    alltimeBaselineUsd: wallet.depositedUsd,
    alltimePnlUsd,
    todayBaselineUsd,
    todayPnlUsd: roundCents(wallet.totalUsd - todayBaselineUsd),
    todayWins: resultsToday.wins,
    todayLosses: resultsToday.losses,

    balanceSyncing: false,
    tradingGeoblocked: false,
    tradingRegion: practiceRegion(world.now()),
    tradingRestriction: null,
    unredeemedWinningsStale: false,
    unredeemedWinningsUsd: 0,
    unredeemedWinningsCount: 0,
    ...(!world.wallet.isConnected() && unknownBalances),
  };
}

/** Practice orders are allowed from everywhere. */
export function practiceRegion(checkedAt: number) {
  return {
    status: "allowed" as const,
    region: null,
    country: null,
    refusedOrder: false,
    message: null,
    checkedAt,
  };
}
