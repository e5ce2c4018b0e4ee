import { formatUsdSigned } from "#ui/kit/formatters";

const LARGEST_GAP_USD = 1;
/** A gap of exactly one dollar may come out a little larger. */
const FLOAT_ERROR_USD = 1e-9;

/** Whether the exchange and our ledger tell the same of what is in the wallet. */
export function comparePnl(venueUsd: number, ledgerUsd: number): string {
  const agrees = Math.abs(venueUsd - ledgerUsd) <= LARGEST_GAP_USD + FLOAT_ERROR_USD;
  const verdict = agrees
    ? " — ours agrees. The small gap is entry fees, which their average price excludes."
    : `, against ${formatUsdSigned(ledgerUsd)} from our ledger. They disagree, so treat neither as settled until a reconcile closes the gap.`;
  return `Polymarket’s own P&L across the positions still in this wallet is ${formatUsdSigned(venueUsd)}${verdict} This compares the wallet, not your record: the Realised figure covers every market with fills, redeemed winners included.`;
}
