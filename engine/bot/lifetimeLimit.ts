import { roundCents } from "../money/dollars";
import type { World } from "../world/world";

/** What the account began with: as the user says, or else what was ever put in. */
export function readBankrollUsd({ config, ledger }: World): number {
  const wallet = ledger.account("wallet");
  const { depositedUsd, realizedUsd } = wallet.totals();
  // Results that the user cleared away lie in the deposit since, though the account didn't begin with them.
  const clearedPnlUsd = wallet.lifetimePnlUsd() - realizedUsd;
  return config.startBankrollUsd || roundCents(depositedUsd - clearedPnlUsd);
}

/** Whether the losses of a lifetime have reached their limit: dollars, or else a share of the bankroll; 0 is none. */
export function hasReachedLimit(
  pnlUsd: number,
  limit: { usd: number; share: number; bankrollUsd: number },
): boolean {
  const limitUsd = limit.usd || limit.share * limit.bankrollUsd;
  return limitUsd > 0 && -pnlUsd >= limitUsd;
}
