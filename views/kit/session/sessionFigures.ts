import { isPaperPosition } from "#model/engine/isOpenPosition";
import type { AccountSnapshot, BotPosition, ScannerStats } from "#model/engine/ledger";
import type { Maybe } from "#model/engine/maybe";
import { sessionPnlUsd } from "#model/engine/sessionPnlUsd";
import { isPositive } from "#ui/kit/formatters";

/** One reading of the session, shared by the hub's panels and every view's HUD. Rates are percents. */
export interface HubStats {
  pnl: number | null;
  roi: number | null;
  winRate: number | null;
  settledToday: number | null;
  open: number | null;
  signals: number | null;
}

export interface SessionTally {
  wins: number;
  losses: number;
  winPnl: number;
  lossPnl: number;
}

export const emptyTally: Readonly<SessionTally> = { wins: 0, losses: 0, winPnl: 0, lossPnl: 0 };

const TALLY_PRUNE_SIZE = 4000;
/** An engine may write its times in whole seconds. */
const TIME_PRECISION_MS = 1000;

export function hubStats(account: AccountSnapshot | null, scannerStats: ScannerStats | null): HubStats {
  const pnl = sessionPnl(account);
  return {
    pnl,
    roi: pnl === null ? null : finiteOrNull(account?.sessionRoiPct),
    winRate: isPositive(sumOrNull(account?.wins, account?.losses)) ? finiteOrNull(account?.winRate) : null,
    settledToday: sumOrNull(account?.todayWins, account?.todayLosses),
    open: finiteOrNull(account?.openCount),
    signals: sumOrNull(scannerStats?.whales.total, scannerStats?.momentum.total),
  };
}

/** Null until the engine knows what the session began with. */
export function sessionPnl(account: AccountSnapshot | null): number | null {
  return isPositive(account?.sessionBaselineUsd) ? finiteOrNull(sessionPnlUsd(account)) : null;
}

/** What has settled in the session and isn't in `counted` yet; adds it there. Simulated positions don't count. */
export function tallySettled(
  counted: Set<number>,
  positions: readonly BotPosition[],
  sessionStartMs: number | null,
): SessionTally {
  const tally = { ...emptyTally };
  for (const position of positions) {
    const { id, resolved, outcomeCorrect, resolvedAt, pnlUsd } = position;
    if (counted.has(id) || !resolved || (outcomeCorrect !== 0 && outcomeCorrect !== 1)) continue;
    counted.add(id);
    const isInSession = sessionStartMs === null || Date.parse(resolvedAt ?? "") >= sessionStartMs;
    if (isPaperPosition(position) || !isInSession) continue;
    tally[outcomeCorrect === 1 ? "wins" : "losses"] += 1;
    tally[outcomeCorrect === 1 ? "winPnl" : "lossPnl"] += finiteOrNull(pnlUsd) ?? 0;
  }
  forgetUnlisted(counted, positions, TALLY_PRUNE_SIZE);
  return tally;
}

export function addTallies(a: SessionTally, b: SessionTally): SessionTally {
  return {
    wins: a.wins + b.wins,
    losses: a.losses + b.losses,
    winPnl: a.winPnl + b.winPnl,
    lossPnl: a.lossPnl + b.lossPnl,
  };
}

/** While the engine restarts there is no account, but still the same run. */
export function runIdOf(account: AccountSnapshot | null, lastRunId: number | null): number {
  return (account ? account.sessionRunId : lastRunId) ?? 0;
}

/** Keeps a record of position ids from growing for ever. */
export function forgetUnlisted(
  ids: Set<number> | Map<number, unknown>,
  positions: readonly BotPosition[],
  pruneSize: number,
): void {
  if (ids.size <= pruneSize) return;
  const listed = new Set(positions.map(({ id }) => id));
  for (const id of ids.keys()) if (!listed.has(id)) ids.delete(id);
}

/** For telling history that arrives late from news. A time that is missing counts as news. */
export function happenedBefore(time: Maybe<string>, limitMs: number): boolean {
  return Date.parse(time ?? "") < limitMs - TIME_PRECISION_MS;
}

export function finiteOrNull(value: Maybe<number>): number | null {
  return typeof value === "number" && Number.isFinite(value) ? value : null;
}

function sumOrNull(a: Maybe<number>, b: Maybe<number>): number | null {
  return finiteOrNull((finiteOrNull(a) ?? Number.NaN) + (finiteOrNull(b) ?? Number.NaN));
}
