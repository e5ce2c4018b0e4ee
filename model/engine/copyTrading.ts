import type { ConfigWord } from "../config/configWords";
import type { Expected, Maybe } from "./maybe";

export interface CopyStatus {
  enabled: boolean;
  /** A wallet is connected. */
  authed: boolean;
  /** Real orders go out now. */
  trading: boolean;
  wallets: CopiedWallet[];
  openCopies: Expected<number>;
  todayPnlUsd: Expected<number>;
  /** No new copies for the rest of the day */
  lossLimitHit: boolean;
  /** Why the settings leave nothing to copy */
  idleReason?: string | null;
  sizing: CopySizing;
  maxConcurrent: Expected<number>;
  entryMaxCents: Expected<number>;
}

export interface CopiedWallet {
  address: string;
  /** The address as shown */
  short: string;
  /** Open positions */
  positions: Expected<number>;
  valueUsd: Expected<number>;
  /** Why the wallet could not be read */
  error: Maybe<string>;
}

interface CopySizing {
  mode: ConfigWord<"copySizingMode">;
  fixedUsd: Expected<number>;
  /** Fraction of the balance */
  balancePct: Expected<number>;
}
