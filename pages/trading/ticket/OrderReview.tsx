/*
 * Shows what the ticket's flow knows of an order: free cash, figures, notices, and then either the
 * Review button or the confirmation. Pricing, reviewing and sending live in the flow object; here
 * its flags are only turned into elements, and its cancel and confirm are passed to the buttons.
 * The one request made here is for the free cash, and it runs only while no preview brings that
 * figure. Review is a submit button, so the component needs a form around it.
 */
import type { MouseEvent, RefObject } from "react";
import type { ContractSide } from "#model/engine/terminalMarkets";
import type { OrderPreview, OrderRequest } from "#model/engine/terminalOrders";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { formatCents1, formatContracts, formatUsdGrouped, isMissing } from "#ui/kit/formatters";
import { ignoreRepeats } from "#ui/kit/ignoreRepeats";
import { TicketRow } from "#ui/kit/market/TicketRow";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { BlockerNotices } from "#ui/kit/spending/BlockerNotices";
import { ConfirmPanel } from "#ui/kit/spending/ConfirmPanel";
import { PendingNotice } from "#ui/kit/spending/PendingNotice";
import { useEngineData } from "#ui/shell/store/useEngineData";
import { draftOrder, type TicketDraft } from "./ticketDraft";
import { describeOrder, type TicketFlow } from "./useTicketOrder";

export interface OrderReviewProps {
  draft: TicketDraft;
  /**
   * Null while the draft makes no order; then no confirmation is shown, even if the flow still
   * holds a reviewed preview.
   */
  order: OrderRequest | null;
  conditionId: string;
  side: ContractSide;
  isPaper: boolean;
  /** The market's newest price is missing, so nothing is sent at the last one. */
  isOutdated?: boolean;
  flow: TicketFlow;
  sizeField: RefObject<HTMLInputElement | null>;
}

const cashRefreshMs = 4000;

/** The preview's figures, with the Review button or the confirmation. */
export function OrderReview(props: OrderReviewProps) {
  // isOutdated closes both ways to an order, the Review button and Confirm, while a confirmation
  // that is open stays on screen.
  const { draft, order, conditionId, side, isPaper, isOutdated = false, flow, sizeField } = props;
  // Kept apart: preview feeds the figures, while reviewed feeds the confirmation, its text and its
  // amount, so the two can differ after the price moved.
  const { preview, reviewed } = flow;
  const sideName = side.toUpperCase();
  const totalLabel = draft.action === "buy" ? "Cost" : "Proceeds";
  return (
    <>
      <div>
        <AvailableCash
          preview={preview}
          smallestOrder={draftOrder({ ...draft, sizeText: "1" }, conditionId, side, isPaper)}
          isPaper={isPaper}
        />
        {/* Their rows come with the first key: the button below must not move away from the pointer later. */}
        {(preview || flow.isPricing) && (
          <PreviewFigures
            preview={preview ?? {}}
            totalLabel={totalLabel}
            isOutdated={isOutdated || flow.isPricing || flow.isPricingFailed}
          />
        )}
      </div>
      {preview && <BlockerNotices warnings={preview.warnings} blockers={flow.blockers} />}
      {order && isOutdated && (
        <NoticeBox tone="warn">
          The newest price of this market is missing. Nothing is sent until it is known again.
        </NoticeBox>
      )}
      {flow.isPricingFailed && (
        <NoticeBox tone="warn">
          This order could not be priced. {preview && "The figures above are older. "}Trying again in a few
          seconds.
        </NoticeBox>
      )}
      {flow.hasPriceMoved && flow.canReview && (
        <NoticeBox tone="warn">
          The price moved while you were confirming — read the new cost and confirm again.
        </NoticeBox>
      )}
      {!reviewed && <PendingNotice summary={flow.pending} />}
      {reviewed && order ? (
        <ConfirmPanel
          isPaper={isPaper}
          amountUsd={reviewed.costUsd}
          canConfirm={flow.canConfirm && !isOutdated}
          isSending={flow.isSending}
          returnFocusTo={sizeField}
          onCancel={flow.cancel}
          onConfirm={flow.confirm}
        >
          <p>{describeOrder(order, reviewed)}</p>
        </ConfirmPanel>
      ) : (
        <div className="tavrek-actions">
          {flow.isReviewAwaited && (
            <GlassButton onMouseDown={keepFocus} onClick={flow.cancel} {...ignoreRepeats}>
              Cancel
            </GlassButton>
          )}
          <GlassButton
            type="submit"
            variant="primary"
            isBusy={flow.isReviewAwaited}
            disabled={!flow.canReview || isOutdated}
          >
            {flow.isReviewAwaited
              ? "Getting the price…"
              : `Review ${isPaper ? "paper " : ""}${draft.action} ${draft.sizeText || 0} ${sideName}`}
          </GlassButton>
        </div>
      )}
    </>
  );
}

/** The button goes with its press, and the user may want to type on. */
function keepFocus(event: MouseEvent): void {
  // Focus moves on mousedown, not on click, so this leaves it in the field while the click still
  // cancels.
  event.preventDefault();
}

interface AvailableCashProps {
  preview: OrderPreview | null;
  /** Its preview tells what is free while there is no other; null without a price. */
  smallestOrder: OrderRequest | null;
  isPaper: boolean;
}

/** Cash that no resting order has claimed. */
function AvailableCash({ preview, smallestOrder, isPaper }: AvailableCashProps) {
  // The key names only the account, as free cash doesn't depend on the order that asks for it: one
  // contract at whatever price stands will do. The cast relies on isEnabled, which is false while
  // smallestOrder is null. Once a preview is there the polling stops, since it brings the same
  // figure.
  const { current } = useEngineData(
    ["availableCash", isPaper],
    () => tavrek.terminal.preview(smallestOrder as OrderRequest),
    { everyMs: cashRefreshMs, isEnabled: smallestOrder !== null && preview === null },
  );
  // The preview's figure goes first, and the polled one fills in without it; with neither, the row
  // says that the balance is unknown.
  const availableUsd = (preview ?? current)?.availableUsd;
  return (
    <dl className="tavrek-figures">
      <TicketRow label={isPaper ? "Paper cash, free" : "Available (USDC)"}>
        {isMissing(availableUsd) ? (
          <span className="tavrek-missing">balance unknown</span>
        ) : (
          formatUsdGrouped(availableUsd)
        )}
      </TicketRow>
    </dl>
  );
}

interface PreviewFiguresProps {
  /**
   * Partial, because the first order is shown as {} while it is being priced: the rows take their
   * place before they have values.
   */
  preview: Partial<OrderPreview>;
  totalLabel: string;
  /** They belong to the order as it was before the last change. */
  isOutdated: boolean;
}

function PreviewFigures({ preview, totalLabel, isOutdated }: PreviewFiguresProps) {
  return (
    <dl className="tavrek-figures" aria-busy={isOutdated}>
      <TicketRow label={totalLabel} startsGroup value={preview.costUsd} fmt={formatUsdGrouped} strong />
      <TicketRow label="Fee (taker)" value={preview.feeUsd} fmt={formatUsdGrouped} />
      <TicketRow label="Fillable now" value={preview.fillableSize} fmt={formatContracts} />
      <TicketRow label="Est. avg fill" value={preview.estimatedAvgCents} fmt={formatCents1} />
      <TicketRow label="Slippage" value={preview.slippageCents} fmt={formatSlippage} />
      <TicketRow label="Max payout" startsGroup value={preview.maxPayoutUsd} fmt={formatUsdGrouped} />
      <TicketRow label="Max loss" value={preview.maxLossUsd} fmt={formatUsdGrouped} />
    </dl>
  );
}

function formatSlippage(cents: number): string {
  // toFixed brings the minus sign itself, so only the plus is added: 0.5 gives +0.50¢, 0 gives
  // +0.00¢ and -0.25 gives -0.25¢.
  return `${cents >= 0 ? "+" : ""}${cents.toFixed(2)}¢`;
}
