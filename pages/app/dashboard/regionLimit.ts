import type { AccountSnapshot } from "#model/engine/ledger";

/** How the user's region keeps orders from the exchange; "refused" when it has turned some down already. */
export type RegionLimit = "refused" | "blocked" | "close_only";

export function regionLimit(account: AccountSnapshot | null): RegionLimit | null {
  if (account?.tradingGeoblocked) return "refused";
  const status = account?.tradingRegion?.status;
  return status === "blocked" || status === "close_only" ? status : null;
}
