import type { BacktestTally } from "#model/engine/backtests";
import type { Complete } from "#model/engine/maybe";
import { groupBy } from "#model/values/groupBy";
import { roundCents, sumUsd } from "../../money/dollars";

/** One bet of a replay, bought at the ask and held to its end. */
export interface ReplayedTrade {
  /** Its market's close, in milliseconds since the epoch. */
  closedAt: number;
  /** The coin, or the category of any other market. */
  asset: string;
  contracts: number;
  priceCents: number;
  feeUsd: number;
  isWon: boolean;
}

/** More points than this make no better curve. */
const EQUITY_POINTS = 500;

export function summarizeTrades(trades: readonly ReplayedTrade[]) {
  const sorted = trades.toSorted((a, b) => a.closedAt - b.closedAt);
  const contracts = sorted.reduce((sum, trade) => sum + trade.contracts, 0);
  const total = tally(sorted);
  let peakUsd = 0;
  let valueUsd = 0;
  let maxDrawdownUsd = 0;
  const equity = sorted.map((trade) => {
    valueUsd += pnlOf(trade);
    peakUsd = Math.max(peakUsd, valueUsd);
    maxDrawdownUsd = Math.max(maxDrawdownUsd, peakUsd - valueUsd);
    return { at: new Date(trade.closedAt).toISOString(), value: roundCents(valueUsd) };
  });
  // Trades with the same close are correlated, so they count as one.
  const clusters = [...groupBy(sorted, ({ closedAt }) => closedAt).values()].map(
    (group) => tally(group).pnlUsd,
  );
  return {
    n: total.n,
    winRate: total.n === 0 ? 0 : total.wins / total.n,
    netEvCentsPerContract: contracts === 0 ? 0 : (total.pnlUsd * 100) / contracts,
    totalPnlUsd: total.pnlUsd,
    maxDrawdownUsd: roundCents(maxDrawdownUsd),
    tStat: readTStat(clusters),
    nClusters: clusters.length,
    byDay: [...groupBy(sorted, ({ closedAt }) => new Date(closedAt).toISOString().slice(0, 10))].map(
      ([day, group]) => ({ day, ...tally(group) }),
    ),
    byHourUtc: [...groupBy(sorted, ({ closedAt }) => new Date(closedAt).getUTCHours())]
      .map(([hour, group]) => ({ hour, ...tally(group) }))
      .sort((a, b) => a.hour - b.hour),
    byAsset: Object.fromEntries(
      [...groupBy(sorted, ({ asset }) => asset)]
        .map(([key, group]) => [key, tally(group)] as const)
        .sort(([a], [b]) => a.localeCompare(b)),
    ),
    equity: thinOut(equity),
  };
}

/** Keeps the last point, where the curve ends. */
function thinOut<Item>(items: readonly Item[]): Item[] {
  const step = Math.ceil(items.length / EQUITY_POINTS);
  return items.filter((_, index) => (items.length - 1 - index) % step === 0);
}

export function pnlOf({ contracts, priceCents, feeUsd, isWon }: ReplayedTrade): number {
  return (contracts * ((isWon ? 100 : 0) - priceCents)) / 100 - feeUsd;
}

function tally(trades: readonly ReplayedTrade[]): Complete<BacktestTally> {
  return {
    n: trades.length,
    wins: trades.filter(({ isWon }) => isWon).length,
    pnlUsd: sumUsd(trades, pnlOf),
  };
}

/** How far the mean lies from 0, in its standard errors. */
function readTStat(results: readonly number[]): number | null {
  const n = results.length;
  if (n < 2) return null;
  const mean = results.reduce((sum, result) => sum + result, 0) / n;
  const variance = results.reduce((sum, result) => sum + (result - mean) ** 2, 0) / (n - 1);
  return variance === 0 ? null : mean / Math.sqrt(variance / n);
}
