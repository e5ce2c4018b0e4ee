/*
 * Lays out the figures of one priced sell, from what can be filled to the estimated profit or
 * loss, with the note of the estimate below them if it has one. It keeps no state and asks for
 * nothing itself.
 */
import type { SellPreview } from "#model/engine/terminalOrders";
import { ValueCell } from "#ui/kit/figures/ValueCell";
import { formatCents1, formatContracts, formatUsdGrouped } from "#ui/kit/formatters";
import { TicketRow } from "#ui/kit/market/TicketRow";
import { PnlRow } from "./PnlRow";

/**
 * Needs a finished preview: whoever renders this has to deal with loading and errors first.
 */
export function SellFigures({ preview }: { preview: SellPreview }) {
  return (
    <>
      <dl className="tavrek-figures">
        <TicketRow label="Fillable">
          <ValueCell v={preview.fillableSize} fmt={formatContracts} /> of{" "}
          <ValueCell v={preview.size} fmt={formatContracts} />
        </TicketRow>
        <TicketRow label="Est. avg fill" value={preview.estimatedAvgCents} fmt={formatCents1} />
        <TicketRow label="Worst fill (your limit)" value={preview.worstFillCents} fmt={formatCents1} />
        <TicketRow label="Est. proceeds" value={preview.proceedsUsd} fmt={formatUsdGrouped} strong />
        <TicketRow label="Fee (taker)" value={preview.feeUsd} fmt={formatUsdGrouped} />
        <PnlRow label="Est. P&L" value={preview.estimatedPnlUsd} />
      </dl>
      {preview.note && <p className="tavrek-hint">{preview.note}</p>}
    </>
  );
}
