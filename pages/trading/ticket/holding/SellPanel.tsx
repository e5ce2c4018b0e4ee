import type { RefObject } from "react";
import type { Maybe } from "#model/engine/maybe";
import type { SellPreview } from "#model/engine/terminalOrders";
import { GlassButton } from "#ui/glass/GlassButton";
import { joinClasses } from "#ui/glass/joinClasses";
import { Choices } from "#ui/kit/fields/Choices";
import { ValueCell } from "#ui/kit/figures/ValueCell";
import { formatCents1, formatContracts, formatUsdGrouped, isMissing, missingMark } from "#ui/kit/formatters";
import { LoadingNote } from "#ui/kit/LoadingNote";
import { TicketRow } from "#ui/kit/market/TicketRow";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { BlockerNotices } from "#ui/kit/spending/BlockerNotices";
import { PaperReminder } from "#ui/kit/spending/PaperReminder";
import { SpendingButton } from "#ui/kit/spending/SpendingButton";
import { useOpenedPanel } from "#ui/kit/spending/useOpenedPanel";
import { sellSlippageChoices } from "../orderOptions";
import { TicketField } from "../TicketField";
import { PnlRow } from "./PnlRow";
import type { SellOrder } from "./useSellOrder";

export interface SellPanelProps {
  sell: SellOrder;
  /** Contracts held. */
  size: Maybe<number>;
  isPaper: boolean;
  /** Gets the focus when the panel closes with it. */
  returnFocusTo: RefObject<HTMLElement | null>;
  onClose: () => void;
}

export function SellPanel({ sell, size, isPaper, returnFocusTo, onClose }: SellPanelProps) {
  const { flow } = sell;
  const panel = useOpenedPanel<HTMLElement>(returnFocusTo, onClose);
  const preview = flow.isPricingFailed ? null : flow.preview;
  const sellable = isMissing(preview?.fillableSize) ? "" : ` ${formatContracts(preview.fillableSize)}`;
  return (
    <section
      ref={panel}
      tabIndex={-1}
      aria-label="Sell"
      className={joinClasses("tavrek-sell tavrek-lit", isPaper && "is-paper")}
    >
      {isPaper && <PaperReminder />}
      <TicketField
        label="Size (contracts)"
        min={1}
        max={size ?? undefined}
        placeholder={isMissing(size) ? missingMark : String(Math.floor(size))}
        text={sell.sizeText}
        onChange={sell.setSizeText}
      />
      <fieldset className="tavrek-slippage">
        <legend className="tavrek-label">Max slippage</legend>
        <Choices
          choices={sellSlippageChoices.map((cents) => ({
            id: cents,
            label: `${cents}¢`,
            hint: `The order can never fill more than ${cents}¢ below the best bid.`,
          }))}
          chosen={sell.maxSlippageCents}
          onChoose={sell.setMaxSlippageCents}
          isSmall
        />
      </fieldset>
      <SellQuote sell={sell} />
      <div className="tavrek-actions">
        <GlassButton isSmall onClick={onClose}>
          {flow.isSending ? "Close" : "Cancel"}
        </GlassButton>
        <SpendingButton
          variant={isPaper ? "primary" : "danger"}
          isSmall
          title={preview ? flow.blockers[0] : undefined}
          isPaper={isPaper}
          amountUsd={preview?.proceedsUsd}
          disabled={!flow.canConfirm}
          isBusy={flow.isSending}
          onClick={flow.confirm}
        >
          {flow.isSending ? "Selling…" : `Sell${sellable}${isPaper ? " paper" : ""}`}
        </SpendingButton>
      </div>
    </section>
  );
}

/** What the sell would bring, or why that isn't known. */
function SellQuote({ sell: { flow, isSizeRefused } }: Pick<SellPanelProps, "sell">) {
  if (flow.isPricingFailed) {
    return (
      <NoticeBox tone="warn">
        This sell could not be priced, so nothing is being offered to send. Nothing was sold.
      </NoticeBox>
    );
  }
  if (isSizeRefused) {
    return <NoticeBox>Type how many contracts to sell, or nothing to sell them all.</NoticeBox>;
  }
  if (!flow.preview) return <LoadingNote text="Walking the book…" />;
  return (
    <>
      <SellFigures preview={flow.preview} isOutdated={flow.isPricing} />
      <BlockerNotices warnings={flow.preview.warnings} blockers={flow.blockers} />
    </>
  );
}

function SellFigures({ preview, isOutdated }: { preview: SellPreview; isOutdated: boolean }) {
  return (
    <>
      <dl className="tavrek-figures" aria-busy={isOutdated}>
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
