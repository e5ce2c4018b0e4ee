import type { AccountSnapshot } from "./ledger";
import type { Maybe } from "./maybe";

/** In whole cents: what sums of fractions leave over would show as a loss of $0.00. */
export function sessionPnlUsd(account: AccountSnapshot | null): Maybe<number> {
  const pnlUsd = account?.sessionPnlUsd;
  return typeof pnlUsd === "number" ? Math.round(pnlUsd * 100) / 100 : pnlUsd;
}
