import type { AccountSnapshot } from "./ledger";

/** A total of 0 is a figure only in a session that began with money; otherwise it hasn't been read yet. */
export function accountEquity(account: AccountSnapshot | null): number | null {
  const { totalUsd, sessionBaselineUsd } = account ?? {};
  if (typeof totalUsd !== "number" || !Number.isFinite(totalUsd)) return null;
  return totalUsd > 0 || (sessionBaselineUsd ?? 0) > 0 ? totalUsd : null;
}

/** By which the size of an order can be judged: while a fill is landing, nobody knows it. */
export function steadyEquity(account: AccountSnapshot | null): number | null {
  return account?.balanceSyncing ? null : accountEquity(account);
}
