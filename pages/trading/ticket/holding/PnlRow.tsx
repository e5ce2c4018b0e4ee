/*
 * Shows a profit or loss as a signed dollar amount, toned by its value; a missing value is passed
 * on as missing, never turned into 0.
 */
import type { Maybe } from "#model/engine/maybe";
import { pnlToneClass } from "#ui/kit/figures/figureTones";
import { formatUsdSigned } from "#ui/kit/formatters";
import { TicketRow } from "#ui/kit/market/TicketRow";

export interface PnlRowProps {
  label: string;
  value: Maybe<number>;
}

export function PnlRow({ label, value }: PnlRowProps) {
  return (
    <TicketRow
      label={label}
      value={value}
      fmt={formatUsdSigned}
      className={pnlToneClass(value)}
      title="No cost basis for these contracts, so the P&L is unknown — not zero."
    />
  );
}
