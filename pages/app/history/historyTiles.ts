/*
 * Turns the run and trade summaries into the texts and accents of the tiles. The arithmetic is
 * done beforehand, so these functions mainly format, and a null figure stays visibly unknown and
 * is not shown as 0. The result goes to TileRow, which makes a tile shareable when it has a share
 * text.
 */
import type { Maybe } from "#model/engine/maybe";
import { pnlAccent } from "#ui/kit/figures/figureTones";
import type { StatTileAccent } from "#ui/kit/figures/StatTile";
import { formatNumber, formatPct, formatPnlUsd, formatRoi, formatUsd, missingMark } from "#ui/kit/formatters";
import type { TradeSummary } from "./settledTrades";
import type { RunSummary } from "./summarizeRuns";

export interface HistoryTile {
  /**
   * TileRow uses this as the React key, so it must be unique within one list.
   */
  label: string;
  value: string;
  hint?: string;
  accent?: StatTileAccent;
  /** Without the tag line. */
  shareText?: string;
}

export function listRunTiles(summary: RunSummary, network: Maybe<string>): HistoryTile[] {
  const { runs, pnlUsd, averagePnlUsd, winningRuns, finishedRuns } = summary;
  // The counts can be null when no run reports them; formatted here, they read as — in both the
  // hint and the share text.
  const [wins, losses] = [summary.wins, summary.losses].map((count) => formatNumber(count));
  // The run win rate is good from half upwards: 1 of 3 fails since 1 < 1.5, while 0 of 0 passes.
  return [
    {
      label: "P&L across all runs",
      value: formatPnlUsd(pnlUsd),
      accent: pnlAccent(pnlUsd),
      hint: `${runs} run${runs === 1 ? "" : "s"} · ${network ?? "all envs"}`,
      shareText: `Tavrek Wendrel has run ${runs}× and netted ${formatPnlUsd(pnlUsd)} (${wins}W / ${losses}L).`,
    },
    {
      label: "Run win rate",
      value: formatPct(summary.runWinRatePct),
      accent: winningRuns >= finishedRuns / 2 ? "good" : "warn",
      hint: `${winningRuns} green of ${finishedRuns} finished`,
      shareText: `${winningRuns} out of ${finishedRuns} Tavrek Wendrel sessions ended green.`,
    },
    {
      label: "Trades opened (total)",
      value: formatNumber(summary.trades),
      hint: `${wins}W · ${losses}L · ${formatPct(summary.hitRatePct)} hit rate`,
    },
    {
      label: "Avg run P&L",
      value: formatPnlUsd(averagePnlUsd),
      accent: pnlAccent(averagePnlUsd),
      hint: runs > 0 ? `${runs} runs averaged` : "no completed runs yet",
    },
  ];
}

export function listTradeTiles(summary: TradeSummary): HistoryTile[] {
  const { trades, wins, losses, pnlUsd, winRatePct } = summary;
  const winRate = formatPct(winRatePct);
  const roi = formatRoi(summary.roiPct);
  // A win rate over no decided trades is 0 by calculation, so the tile checks the counts and shows
  // the missing mark. The ROI tile takes its accent from the P&L, not from the percentage.
  return [
    {
      label: "Total Realized",
      value: formatPnlUsd(pnlUsd),
      accent: pnlAccent(pnlUsd),
      hint: `${trades} resolved trades`,
      shareText: `My Tavrek Wendrel history: ${formatPnlUsd(pnlUsd)} realized over ${trades} trades · ${winRate} win rate.`,
    },
    {
      label: "Win Rate",
      value: wins + losses > 0 ? winRate : missingMark,
      accent: (winRatePct ?? 0) >= 50 ? "good" : "warn",
      hint: `${wins}W · ${losses}L`,
      shareText: `Tavrek Wendrel hit rate: ${winRate} (${wins}W / ${losses}L).`,
    },
    {
      label: "Total Risked",
      value: formatUsd(summary.costUsd),
      hint: `avg ${formatUsd(summary.averageCostUsd)}/trade`,
    },
    {
      label: "ROI on Capital",
      value: roi,
      accent: pnlAccent(pnlUsd),
      shareText: `Tavrek Wendrel ROI on capital: ${roi} over ${trades} trades.`,
    },
  ];
}
