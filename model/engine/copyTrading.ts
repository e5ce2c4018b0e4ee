export interface CopyStatus {
  enabled: boolean;
  /** A wallet is connected. */
  authed: boolean;
  /** Real orders go out now. */
  trading: boolean;
  wallets: CopiedWallet[];
  openCopies: number;
  todayPnlUsd: number;
  /** No new copies for the rest of the day */
  lossLimitHit: boolean;
  sizing: CopySizing;
  maxConcurrent: number;
  entryMaxCents: number;
}

export interface CopiedWallet {
  address: string;
  /** The address as shown */
  short: string;
  /** Open positions */
  positions: number;
  valueUsd: number;
  /** Why the wallet could not be read */
  error: string | null;
}

export interface CopySizing {
  mode: "fixed" | "balance_pct";
  fixedUsd: number;
  /** Fraction of the balance */
  balancePct: number;
}
