/*
 * Turns an account snapshot into the texts of the dashboard's tiles, without reading any store.
 * Each figure function takes the account or null and returns label, value, hint and, where it
 * applies, accent and share text. A missing number becomes the missing mark rather than a zero,
 * and share leaves out the share text when its figure is missing. The session and all-time hints
 * have helpers of their own, since they depend on whether a baseline is known.
 */
import type { AccountSnapshot } from "#model/engine/ledger";
import type { Maybe } from "#model/engine/maybe";
import { sessionPnlUsd } from "#model/engine/sessionPnlUsd";
import { pnlAccent } from "#ui/kit/figures/figureTones";
import type { StatTileAccent } from "#ui/kit/figures/StatTile";
import {
  formatAgo,
  formatPnlUsd,
  formatRoi,
  formatUsd,
  isMissing,
  isPositive,
  missingMark,
} from "#ui/kit/formatters";
import { shareTagLine } from "#ui/kit/share/shareTagLine";

/**
 * Value and hint are finished texts, so a tile can show them as they are. The accent may be left
 * out where a figure is neither good nor bad.
 */
export interface AccountFigure {
  label: string;
  value: string;
  hint: string;
  accent?: StatTileAccent;
  /** Absent while there is nothing to show. */
  shareText?: string;
}

type Account = AccountSnapshot | null;

/**
 * Sharing depends on the total alone; if the all-time result is missing, its mark stands in the
 * sentence instead.
 */
export function balanceFigure(account: Account): AccountFigure {
  const total = formatUsd(account?.totalUsd);
  const sinceStart = formatPnlUsd(account?.alltimePnlUsd);
  return {
    label: "Total Balance",
    value: total,
    hint: account?.balanceSyncing
      ? "⏳ syncing — an order just filled or settled; the venue reflects it in a moment"
      : `cash ${formatUsd(account?.cashUsd)} · port ${formatUsd(account?.portfolioUsd)}`,
    shareText: share(account?.totalUsd, `Tavrek Wendrel balance: ${total} (${sinceStart} since I started).`),
  };
}

/**
 * While the balance is syncing the amount is still shown, but in a neutral accent, because a
 * passing number shouldn't look like a win or a loss.
 */
export function sessionFigure(account: Account): AccountFigure {
  const pnlUsd = sessionPnlUsd(account);
  const roi = formatRoi(account?.sessionRoiPct);
  return {
    label: "Session P&L",
    value: formatPnlUsd(pnlUsd),
    hint: describeSession(account, roi),
    accent: account?.balanceSyncing ? "neutral" : pnlAccent(pnlUsd),
    shareText: share(pnlUsd, `This session on Tavrek Wendrel: ${formatShared(pnlUsd)} (${roi} ROI).`),
  };
}

export function alltimeFigure(account: Account): AccountFigure {
  // Undefined both without an account and without the number, so the value, the accent and the
  // share text treat the two alike.
  const pnlUsd = account?.alltimePnlUsd;
  const roi = formatRoi(account?.roiPct);
  return {
    label: "All-time P&L",
    value: formatPnlUsd(pnlUsd),
    hint: describeAlltime(account),
    accent: pnlAccent(pnlUsd),
    shareText: share(pnlUsd, `All-time on Tavrek Wendrel: ${formatShared(pnlUsd)} (${roi}).`),
  };
}

/** `openCount` is null until the positions have been read. */
export function openPositionsFigure(
  account: Account,
  openCount: number | null,
  maxOpen: number,
): AccountFigure {
  // The account has an openCount too, renamed here because the parameter has that name. The
  // parameter is the tile's value, and the account's own count appears in the hint as filled.
  const { pendingCount, openCount: filledCount } = account ?? {};
  return {
    label: "Open Positions",
    value: account && openCount !== null ? `${openCount} / ${maxOpen}` : missingMark,
    hint: account ? `${pendingCount ?? missingMark} pending · ${filledCount ?? missingMark} filled` : "",
  };
}

/**
 * The rate is shown only after at least one win or loss: 58.3 with none of either gives the
 * missing mark, and 0 with three losses gives "0.0%".
 */
export function winRateFigure(account: Account): AccountFigure {
  const { wins, losses, winRate, realizedPnlUsd } = account ?? {};
  const rate = isMissing(winRate) ? missingMark : `${winRate.toFixed(1)}%`;
  const record = `${wins ?? missingMark}W / ${losses ?? missingMark}L`;
  return {
    label: "Win Rate",
    value: isPositive(wins) || isPositive(losses) ? rate : missingMark,
    hint: account ? `${record} · pos-derived realized ${formatPnlUsd(realizedPnlUsd)}` : "",
    shareText: share(winRate, `Tavrek Wendrel win rate: ${rate} (${record}).`),
  };
}

/**
 * The order of the checks matters: syncing comes before the baseline, so a balance in motion is
 * explained even when no baseline is known. A baseline of 0 counts as pending, like a missing one.
 * Otherwise 1000 and 1040 read "$1,000 → $1,040 · +4.0% · since 6h ago".
 */
function describeSession(account: Account, roi: string): string {
  if (!account) return "";
  if (account.balanceSyncing) {
    return "⏳ syncing — a fill/settlement is landing; this number self-corrects in a moment";
  }
  if (!account.sessionBaselineUsd) return "session baseline pending";
  const { sessionBaselineUsd, totalUsd, sessionStartedAt } = account;
  return `${formatUsd(sessionBaselineUsd)} → ${formatUsd(totalUsd)} · ${roi} · since ${formatAgo(sessionStartedAt)}`;
}

function describeAlltime(account: Account): string {
  if (!account) return "";
  const { alltimeBaselineUsd, totalUsd } = account;
  // Zero is treated like missing here as well, so the hint never starts from a baseline of
  // nothing.
  if (!alltimeBaselineUsd) return "pending baseline";
  return `${formatUsd(alltimeBaselineUsd)} → ${formatUsd(totalUsd)} · balance delta`;
}

/** Shared results have a plus sign at zero too. */
function formatShared(pnlUsd: Maybe<number>): string {
  // The check for a missing value comes first, so the missing mark gets no plus. Zero passes the
  // comparison and becomes "+$0.00".
  return `${!isMissing(pnlUsd) && pnlUsd >= 0 ? "+" : ""}${formatUsd(pnlUsd)}`;
}

/**
 * The figure only decides whether there is a text at all; zero is a figure and can be shared.
 */
function share(figure: Maybe<number>, text: string): string | undefined {
  return isMissing(figure) ? undefined : `${text} ${shareTagLine}`;
}
