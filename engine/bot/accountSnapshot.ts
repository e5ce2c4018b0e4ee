import type { AccountSnapshot } from "../../model/engine/ledger";
import { roundCents } from "../money/dollars";
import type { World } from "../world/world";
import { createRunDiary } from "./botRuns";
import { createEquitySeries } from "./equitySeries";
import { holdsContracts, isSimulated } from "./positionRecord";

/** The wallet's account and the engines' record over it. */
export function describeAccount(world: World): AccountSnapshot {
  const wallet = world.ledger.account("wallet").totals();
  const run = world.part(createRunDiary).active();
  const today = world.nowIso().slice(0, 10);
  const todayBaselineUsd = world.part(createEquitySeries).atMidnightUsd();

  const positions = world.positions.records().filter((position) => !isSimulated(position));
  const decided = positions.filter(
    ({ outcomeCorrect, signalSource }) => outcomeCorrect !== null && signalSource !== "external",
  );
  const wins = decided.filter(({ outcomeCorrect }) => outcomeCorrect === 1).length;
  const losses = decided.length - wins;
  const decidedToday = decided.filter(({ resolvedAt }) => resolvedAt?.startsWith(today));
  const todayWins = decidedToday.filter(({ outcomeCorrect }) => outcomeCorrect === 1).length;
  const realizedPnlUsd = roundCents(decided.reduce((sum, { pnlUsd }) => sum + (pnlUsd ?? 0), 0));
  const alltimePnlUsd = roundCents(wallet.totalUsd - wallet.depositedUsd);
  const sessionPnlUsd = roundCents(wallet.totalUsd - run.startTotalUsd);

  return {
    cashUsd: wallet.cashUsd,
    portfolioUsd: wallet.positionsUsd,
    totalUsd: wallet.totalUsd,
    startBankrollUsd: world.config.startBankrollUsd || wallet.depositedUsd,
    roiPct: percentOf(alltimePnlUsd, wallet.depositedUsd),
    realizedPnlUsd,
    unrealizedPnlUsd: wallet.unrealizedUsd,
    openCostUsd: wallet.openCostUsd,
    feesUsd: wallet.feesUsd,
    wins,
    losses,
    winRate: percentOf(wins, decided.length),
    pendingCount: positions.filter(({ status }) => status === "submitted").length,
    openCount: positions.filter(holdsContracts).length,
    resolvedCount: positions.filter(({ resolved }) => resolved).length,
    totalOpened: positions.length,
    byNetwork: { mainnet: { wins, losses, realizedPnl: realizedPnlUsd } },

    sessionRunId: run.id,
    sessionStartedAt: new Date(run.startedAt).toISOString(),
    sessionBaselineUsd: run.startTotalUsd,
    sessionPnlUsd,
    sessionRoiPct: percentOf(sessionPnlUsd, run.startTotalUsd),
    alltimeBaselineUsd: wallet.depositedUsd,
    alltimePnlUsd,
    todayBaselineUsd,
    todayPnlUsd: roundCents(wallet.totalUsd - todayBaselineUsd),
    todayWins,
    todayLosses: decidedToday.length - todayWins,

    balanceSyncing: false,
    tradingGeoblocked: false,
    tradingRegion: practiceRegion(world.now()),
    tradingRestriction: null,
    unredeemedWinningsStale: false,
    unredeemedWinningsUsd: 0,
    unredeemedWinningsCount: 0,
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

function percentOf(part: number, whole: number): number {
  return whole === 0 ? 0 : Math.round((part / whole) * 10_000) / 100;
}
