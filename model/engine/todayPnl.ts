import type { AccountSnapshot } from "./ledger";

/** Today's result in dollars; null until the engine knows what the day began with. */
export function todayPnl(account: AccountSnapshot | null): number | null {
  const { todayBaselineUsd, todayPnlUsd = null } = account ?? {};
  return Number.isFinite(todayBaselineUsd) && Number.isFinite(todayPnlUsd) ? todayPnlUsd : null;
}
