/*
 * Prices a sell again as the user changes size or slippage, and offers the order that follows from
 * the estimate. Each render builds a request from the fields, `usePreview` turns it into an
 * estimate, and `confirmSell` turns request and estimate into the order for `onSell`. The panel
 * does not send the order itself: the parent does, and reports back through `isSending`. Figures
 * come from the last estimate, but the button goes by the current one, so old numbers can stay in
 * view without being sellable.
 */
import { type RefObject, useState } from "react";
import type { SellPreview, SellPreviewRequest, SellRequest } from "#model/engine/terminalOrders";
import type { WalletPosition } from "#model/engine/terminalPortfolio";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { joinClasses } from "#ui/glass/joinClasses";
import { Choices } from "#ui/kit/fields/Choices";
import { parseNumberField } from "#ui/kit/fields/numberFieldText";
import { ValueCell } from "#ui/kit/figures/ValueCell";
import {
  formatCents1,
  formatContracts,
  formatUsdGrouped,
  isMissing,
  isPositive,
  missingMark,
} from "#ui/kit/formatters";
import { LoadingNote } from "#ui/kit/LoadingNote";
import { TicketRow } from "#ui/kit/market/TicketRow";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { BlockerNotices } from "#ui/kit/spending/BlockerNotices";
import { PaperReminder } from "#ui/kit/spending/PaperReminder";
import { SpendingButton } from "#ui/kit/spending/SpendingButton";
import { useOpenedPanel } from "#ui/kit/spending/useOpenedPanel";
import { OLDER_ESTIMATE, usePreview } from "../../usePreview";
import { defaultSellSlippageCents, sellSlippageChoices } from "../orderOptions";
import { TicketField } from "../TicketField";
import { PnlRow } from "./PnlRow";

/**
 * The parent owns the sending, so closing the panel does not stop an order that is under way.
 */
export interface SellPanelProps {
  position: WalletPosition;
  isPaper: boolean;
  isSending: boolean;
  onSell: (order: SellRequest) => void;
  /** Gets the focus when the panel closes with it. */
  returnFocusTo: RefObject<HTMLElement | null>;
  onClose: () => void;
}

/** Sells a holding at the newest price, and never further below the best bid than the user allows. */
export function SellPanel(props: SellPanelProps) {
  const { position, isPaper, isSending, onSell, returnFocusTo, onClose } = props;
  const { conditionId, side, size } = position;
  // Kept as text because an empty field has a meaning of its own: sell everything.
  const [sizeText, setSizeText] = useState("");
  const [maxSlippageCents, setMaxSlippageCents] = useState<number>(defaultSellSlippageCents);
  const panel = useOpenedPanel<HTMLElement>(returnFocusTo, onClose);

  // Null stands for an empty field and is allowed. Writing `!(typedSize > 0)` instead of
  // `typedSize <= 0` refuses NaN too, as well as 0 and -3.
  const typedSize = parseNumberField(sizeText);
  // Least of all the whole holding is priced for what is no size.
  const isSizeRefused = typedSize !== null && !(typedSize > 0);
  // Spreading `false` adds nothing, so an empty field leaves `size` out altogether. At the default
  // slippage, typing 20 gives `size: 20, maxSlippageCents: 5`, and an empty field gives only the
  // slippage, next to market and side.
  const request: SellPreviewRequest = {
    conditionId,
    side,
    // Without a size the engine prices the whole holding.
    ...(typedSize !== null && { size: typedSize }),
    maxSlippageCents,
  };
  // A refused size passes null instead of a request, so that it is not priced. The estimate is
  // frozen while the order is being sent.
  const {
    current,
    last: preview,
    error,
  } = usePreview(isSizeRefused ? null : request, tavrek.terminal.sellPreview, { isFrozen: isSending });
  // Taken from `current` alone. The notices below list the blockers of the last estimate, which
  // may still be shown when there is no current one.
  const blockers = current && listBlockers(current);
  // Without a current estimate this compares undefined with 0, which is false: the button needs an
  // estimate with an empty list, not just the absence of blockers.
  const canSell = blockers?.length === 0;
  // The button names the amount that can be filled, not the one typed. If 100 are typed and 80 are
  // fillable, it offers 80.
  const sellable = isMissing(preview?.fillableSize) ? "" : ` ${formatContracts(preview.fillableSize)}`;
  // The placeholder is rounded down for display only: a holding of 12.7 shows 12, but an empty
  // field still asks for all of it. While sending, the left button reads Close, since it no longer
  // cancels anything.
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
        text={sizeText}
        onChange={setSizeText}
      />
      <fieldset className="tavrek-slippage">
        <legend className="tavrek-label">Max slippage</legend>
        <Choices
          choices={sellSlippageChoices.map((cents) => ({
            id: cents,
            label: `${cents}¢`,
            hint: `The order can never fill more than ${cents}¢ below the best bid.`,
          }))}
          chosen={maxSlippageCents}
          onChoose={setMaxSlippageCents}
          isSmall
        />
      </fieldset>
      <dl className="tavrek-figures" aria-busy={!current}>
        <TicketRow label="Fillable">
          <ValueCell v={preview?.fillableSize} fmt={formatContracts} /> of{" "}
          <ValueCell v={preview?.size} fmt={formatContracts} />
        </TicketRow>
        <TicketRow label="Est. avg fill" value={preview?.estimatedAvgCents} fmt={formatCents1} />
        <TicketRow label="Worst fill (your limit)" value={preview?.worstFillCents} fmt={formatCents1} />
        <TicketRow label="Est. proceeds" value={preview?.proceedsUsd} fmt={formatUsdGrouped} strong />
        <TicketRow label="Fee (taker)" value={preview?.feeUsd} fmt={formatUsdGrouped} />
        <PnlRow label="Est. P&L" value={preview?.estimatedPnlUsd} />
      </dl>
      <div className="tavrek-actions">
        <GlassButton isSmall onClick={onClose}>
          {isSending ? "Close" : "Cancel"}
        </GlassButton>
        <SpendingButton
          variant={isPaper ? "primary" : "danger"}
          isSmall
          title={blockers?.[0]}
          mustWait={!isPaper}
          amountUsd={preview?.proceedsUsd}
          disabled={isSending || !canSell}
          isBusy={isSending}
          onClick={() => current && onSell(confirmSell(request, current))}
        >
          {isSending ? "Selling…" : `Sell${sellable}${isPaper ? " paper" : ""}`}
        </SpendingButton>
      </div>
      {/* What may come late stands below the button, which must not move away from the pointer. */}
      <div className="tavrek-sell-notes">
        {isSizeRefused && (
          <NoticeBox>Type how many contracts to sell, or nothing to sell them all.</NoticeBox>
        )}
        {error && (
          <NoticeBox tone="warn">
            {current
              ? OLDER_ESTIMATE
              : `This sell could not be priced, so nothing is being offered to send. Nothing was sold. ${error}`}
          </NoticeBox>
        )}
        {preview && <BlockerNotices warnings={preview.warnings} blockers={listBlockers(preview)} />}
        {preview?.note && <p className="tavrek-hint">{preview.note}</p>}
        {!preview && !error && !isSizeRefused && <LoadingNote text="Walking the book…" />}
      </div>
    </section>
  );
}

/**
 * Adds a reason of its own when no positive fillable size is known, even if the engine gave none.
 * This keeps `confirmSell` from being reached with a size of 0. The list is copied, so the preview
 * stays unchanged.
 */
function listBlockers({ blockers, fillableSize }: SellPreview): string[] {
  return isPositive(fillableSize) ? blockers : [...blockers, "Nothing is known to be sellable."];
}

/** Sells what was found to be sellable, which may be less than what was typed. */
function confirmSell(request: SellPreviewRequest, preview: SellPreview): SellRequest {
  // The spread has to come first, so that the fields after it win. With 100 typed, 80 fillable and
  // proceeds of $48.80, the order carries `size: 80` and `confirmUsd: 48.8`. Slippage is taken
  // from the estimate if it names one, and the worst fill shown to the user becomes the limit.
  return {
    ...request,
    size: preview.fillableSize ?? 0,
    maxSlippageCents: preview.maxSlippageCents ?? request.maxSlippageCents,
    confirmUsd: preview.proceedsUsd ?? 0,
    limitCents: preview.worstFillCents,
  };
}
