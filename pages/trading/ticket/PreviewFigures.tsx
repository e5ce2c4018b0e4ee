/*
 * Lists the money side of an order before it is sent: what is available, then cost, fee, fill and
 * limits from the preview. The balance row stays throughout, while the rest waits for a preview.
 * During the first pricing a placeholder holds the cost row, and an older preview stays visible
 * while a new one is priced.
 */
import type { OrderPreview } from "#model/engine/terminalOrders";
import { formatCents1, formatContracts, formatUsdGrouped, isMissing } from "#ui/kit/formatters";
import { TicketRow } from "#ui/kit/market/TicketRow";
import { useApp } from "#ui/shell/store/useApp";

export interface PreviewFiguresProps {
  preview: OrderPreview | null;
  isPricing: boolean;
  isPaper: boolean;
}

export function PreviewFigures({ preview, isPricing, isPaper }: PreviewFiguresProps) {
  // Null when the account's backend is down, so its cash is not shown as current.
  const walletUsd = useApp(({ account }) => (account && !account.backendDown ? account.cashUsd : null));
  // The preview's balance comes first. Paper never falls back to the real wallet, and a balance of
  // 0 counts as known.
  const availableUsd = preview?.availableUsd ?? (isPaper ? null : walletUsd);
  return (
    <dl className="tavrek-figures">
      <TicketRow label={isPaper ? "Paper cash, free" : "Available (USDC)"}>
        {isMissing(availableUsd) ? (
          <span className="tavrek-missing">balance unknown</span>
        ) : (
          formatUsdGrouped(availableUsd)
        )}
      </TicketRow>
      {!preview && isPricing && (
        <>
          <hr />
          <TicketRow label="Cost" strong>
            <span className="tavrek-missing">…</span>
          </TicketRow>
        </>
      )}
      {preview && (
        <>
          <hr />
          <TicketRow label="Cost" value={preview.costUsd} fmt={formatUsdGrouped} strong />
          <TicketRow label="Fee (taker)" value={preview.feeUsd} fmt={formatUsdGrouped} />
          <TicketRow label="Fillable now" value={preview.fillableSize} fmt={formatContracts} />
          <TicketRow label="Est. avg fill" value={preview.estimatedAvgCents} fmt={formatCents1} />
          <TicketRow label="Slippage" value={preview.slippageCents} fmt={formatSlippage} />
          <hr />
          <TicketRow label="Max payout" value={preview.maxPayoutUsd} fmt={formatUsdGrouped} />
          <TicketRow label="Max loss" value={preview.maxLossUsd} fmt={formatUsdGrouped} />
        </>
      )}
    </dl>
  );
}

/**
 * A negative number brings its own minus: 1.5 gives "+1.50¢", 0 gives "+0.00¢" and -2 gives
 * "-2.00¢".
 */
function formatSlippage(cents: number): string {
  return `${cents >= 0 ? "+" : ""}${cents.toFixed(2)}¢`;
}
