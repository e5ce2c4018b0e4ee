import type { AccountSnapshot } from "#model/engine/ledger";

/** An engine that keeps no such figure still knows what was realized. */
export function allTimePnlUsd(account: AccountSnapshot | null): number {
  return account?.alltimePnlUsd ?? account?.realizedPnlUsd ?? 0;
}
