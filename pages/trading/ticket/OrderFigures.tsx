import type { OrderPreview, OrderRequest } from "#model/engine/terminalOrders";
import { tavrek } from "#ui/bridge";
import { formatCents1, formatContracts, formatUsdGrouped, isMissing } from "#ui/kit/formatters";
import { TicketRow, type TicketRowProps } from "#ui/kit/market/TicketRow";
import { useEngineData } from "#ui/shell/store/useEngineData";

export interface OrderFiguresProps {
  isBuy: boolean;
  isPaper: boolean;
  /** Null while there is no order, or none that was priced. */
  preview: OrderPreview | null;
  /** They belong to the order as it was before the last change. */
  isOutdated: boolean;
  /** Its preview tells what is free while there is no other; null without a price. */
  smallestOrder: OrderRequest | null;
}

const cashRefreshMs = 4000;

/** All rows are there from the start: the button below them must not move away from the pointer. */
export function OrderFigures({ isBuy, isPaper, preview, isOutdated, smallestOrder }: OrderFiguresProps) {
  const { current: smallest } = useEngineData(
    ["availableCash", isPaper],
    () => tavrek.terminal.preview(smallestOrder as OrderRequest),
    { everyMs: cashRefreshMs, isEnabled: smallestOrder !== null && !preview },
  );
  /** Cash that no resting order has claimed. */
  const availableUsd = (preview ?? smallest)?.availableUsd;
  const rows: (TicketRowProps & { label: string })[] = [
    {
      label: isBuy ? "Cost" : "Proceeds",
      value: preview?.costUsd,
      fmt: formatUsdGrouped,
      startsGroup: true,
      strong: true,
    },
    { label: "Fee (taker)", value: preview?.feeUsd, fmt: formatUsdGrouped },
    { label: "Fillable now", value: preview?.fillableSize, fmt: formatContracts },
    { label: "Est. avg fill", value: preview?.estimatedAvgCents, fmt: formatCents1 },
    { label: "Slippage", value: preview?.slippageCents, fmt: formatSlippage },
    { label: "Max payout", value: preview?.maxPayoutUsd, fmt: formatUsdGrouped, startsGroup: true },
    { label: "Max loss", value: preview?.maxLossUsd, fmt: formatUsdGrouped },
  ];
  return (
    <div>
      <dl className="tavrek-figures">
        <TicketRow label={isPaper ? "Paper cash, free" : "Available (USDC)"}>
          {isMissing(availableUsd) ? (
            <span className="tavrek-missing">balance unknown</span>
          ) : (
            formatUsdGrouped(availableUsd)
          )}
        </TicketRow>
      </dl>
      <dl className="tavrek-figures" aria-busy={isOutdated}>
        {rows.map((row) => (
          <TicketRow key={row.label} title={preview ? undefined : "Known once there is an order"} {...row} />
        ))}
      </dl>
    </div>
  );
}

function formatSlippage(cents: number): string {
  return `${cents >= 0 ? "+" : ""}${cents.toFixed(2)}¢`;
}
