/*
 * Condenses the runs into the figures for the tiles and the best and worst run. Totals are null
 * when there are runs but none reports the value, and the rates built on them then stay null too.
 */
import type { BotRun } from "#model/engine/ledger";
import { isPositive } from "#ui/kit/formatters";
import { findExtremes, knownSumOf, percent, ratio } from "./historyMath";

export type RunSummary = ReturnType<typeof summarizeRuns>;

/** Takes the runs newest first. The active run counts in everything but the run win rate. */
export function summarizeRuns(runs: readonly BotRun[]) {
  const pnlUsd = knownSumOf(runs, ({ pnlUsd }) => pnlUsd);
  const wins = knownSumOf(runs, ({ tradesWon }) => tradesWon);
  const losses = knownSumOf(runs, ({ tradesLost }) => tradesLost);
  const finished = runs.filter(({ isActive }) => !isActive);
  const winningRuns = finished.filter(({ pnlUsd }) => isPositive(pnlUsd)).length;
  // As findExtremes takes the first match, the newest run wins a tie only if the order of the
  // input holds.
  return {
    runs: runs.length,
    pnlUsd,
    averagePnlUsd: ratio(pnlUsd, runs.length),
    trades: knownSumOf(runs, ({ tradesOpened }) => tradesOpened),
    wins,
    losses,
    hitRatePct: losses === null ? null : percent(wins, (wins ?? 0) + losses),
    finishedRuns: finished.length,
    winningRuns,
    runWinRatePct: pnlUsd === null ? null : percent(winningRuns, finished.length),
    ...findExtremes(runs, ({ pnlUsd }) => pnlUsd),
  };
}
