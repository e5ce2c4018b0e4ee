import type { WalletPortfolio } from "#model/engine/terminalPortfolio";

export interface WalletCounts {
  /** Settled positions that are still in the wallet. */
  hiddenCount: number;
  /** Markets of the settled record; null when the ledger can't tell. */
  settledCount: number | null;
}

type Counted = Pick<WalletPortfolio, "positions" | "ledgerMarkets" | "unknownResolutionMarkets">;

export function countWallet({ positions, ledgerMarkets, unknownResolutionMarkets }: Counted): WalletCounts {
  return {
    hiddenCount: positions.filter(({ settled }) => settled).length,
    settledCount: ledgerMarkets == null ? null : ledgerMarkets - (unknownResolutionMarkets ?? 0),
  };
}
