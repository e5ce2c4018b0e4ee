/*
 * Turns the texts of the ticket draft into an order, has the engine price it, and passes it on
 * only after the user confirmed the price. The parent owns the draft; each edit goes up and comes
 * back as a prop. Draft and market give the price text, draftOrder makes the order, and usePreview
 * gets its figures. A review then holds draft, order and preview together, so what is shown in the
 * confirmation is what onSend receives.
 */
import { type FormEvent, useEffect, useRef, useState } from "react";
import type { ContractSide, MarketDetail } from "#model/engine/terminalMarkets";
import type { OrderPreview, OrderRequest } from "#model/engine/terminalOrders";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { readNumberField } from "#ui/kit/fields/numberFieldText";
import { formatCentsExact, formatUsdGrouped } from "#ui/kit/formatters";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { onWake } from "#ui/kit/polling/onWake";
import { ConfirmPanel } from "#ui/kit/spending/ConfirmPanel";
import { PendingNotice } from "#ui/kit/spending/PendingNotice";
import { usePreview } from "../usePreview";
import { OrderFigures } from "./OrderFigures";
import { OrderForm } from "./OrderForm";
import { OrderNotices } from "./OrderNotices";
import { draftOrder, suggestPrice, type TicketDraft } from "./ticketDraft";

export interface OrderEditorProps {
  conditionId: string;
  market: MarketDetail;
  side: ContractSide;
  isPaper: boolean;
  draft: TicketDraft;
  onEdit: (draft: TicketDraft) => void;
  /** Gets the price that the ticket shows; null while there is none. */
  onPriceChange: (cents: number | null) => void;
  /** Names an order that is on its way. */
  pending: string | null;
  onSend: (order: OrderRequest, summary: string) => void;
}

/** Stands still until it is sent or ended. */
interface Review {
  /** Each edit makes another draft, and so ends it. */
  draft: TicketDraft;
  order: OrderRequest;
  /** May come a little later. */
  preview: OrderPreview | null;
}

/** Keeps typing from asking for a preview at every key. */
const TYPING_MS = 250;
const REVIEW_MS = 60_000;

/** Fills an order in, prices it, and has it confirmed. */
export function OrderEditor(props: OrderEditorProps) {
  const { conditionId, market, side, isPaper, draft, onEdit, onPriceChange, pending, onSend } = props;
  const sizeField = useRef<HTMLInputElement>(null);
  const [newestReview, setReview] = useState<Review | null>(null);
  // Compares by identity: an edit replaces the draft object, so the old review stops counting in
  // that same render, with no effect to clear it. A parent that copied the draft without a change
  // would end the review too.
  const review = newestReview?.draft === draft ? newestReview : null;

  const [heldPriceText, setHeldPriceText] = useState<string | null>(null);
  const stillPriceText = review ? String(review.order.priceCents) : heldPriceText;
  // The draft's own text wins, then the price under review or held by focus, then the market's. An
  // empty string passes ??, so a field that was cleared stays empty while it is edited. With 62
  // under review and an ask that moves to 66, the field still says 62.
  const priceText = draft.priceText ?? stillPriceText ?? suggestPrice(market, side, draft.action);
  const priceCents = readNumberField(priceText);
  useEffect(() => onPriceChange(priceCents), [priceCents, onPriceChange]);

  const terms = { conditionId, side, paper: isPaper };
  const order = draftOrder(draft, priceText, terms);
  const { current, last, error } = usePreview(order, tavrek.terminal.preview, {
    quietMs: review ? 0 : TYPING_MS,
    isFrozen: Boolean(review?.preview),
  });
  // Set during render, so React renders again at once. It ends after one pass, since the review
  // then is either gone or has its preview. Blockers end it, because an order that can't be placed
  // has nothing to confirm.
  if (review && !review.preview && current)
    setReview(current.blockers.length > 0 ? null : { ...review, preview: current });
  const preview = review?.preview ?? last;

  const isReviewing = review !== null;
  // Depends on whether there is a review, not on which one: a preview that arrives after 3 seconds
  // doesn't restart the minute. Waking ends it as well, since timers may have stood still
  // meanwhile.
  useEffect(() => {
    if (!isReviewing) return;
    const end = () => setReview(null);
    const timer = setTimeout(end, REVIEW_MS);
    const stopWaking = onWake(end);
    return () => {
      clearTimeout(timer);
      stopWaking();
    };
  }, [isReviewing]);

  const isSending = pending !== null;
  const canReview = order !== null && !isSending && !current?.blockers.length;
  const startReview = (event: FormEvent) => {
    event.preventDefault();
    // A preview that hasn't come is stored as null and filled in above by a later render; until
    // then confirm returns early.
    if (canReview) setReview({ draft, order, preview: current });
  };
  const confirm = () => {
    if (!review?.preview) return;
    // Taken from the review, not from the render: 10 contracts at 62¢ go out with confirmUsd 6.2,
    // the cost that was read.
    const { order, preview } = review;
    onSend({ ...order, confirmUsd: preview.costUsd ?? 0 }, describeOrder(order, preview));
  };
  return (
    <form className="tavrek-ticket-form" noValidate onSubmit={startReview}>
      <OrderForm
        draft={draft}
        onEdit={onEdit}
        priceText={priceText}
        onHoldPrice={(isHeld) => setHeldPriceText(isHeld ? priceText : null)}
        side={side}
        sizeField={sizeField}
      />
      <OrderFigures
        isBuy={draft.action === "buy"}
        isPaper={isPaper}
        preview={preview}
        isOutdated={order !== null && !(review?.preview ?? current)}
        smallestOrder={draftOrder({ ...draft, sizeText: "1" }, priceText, terms)}
      />
      {review ? (
        <ConfirmPanel
          isPaper={isPaper}
          confirmLabel={review.preview ? "Confirm" : "Getting the price…"}
          amountUsd={review.preview?.costUsd}
          canConfirm={review.preview !== null}
          isSending={isSending}
          returnFocusTo={sizeField}
          onCancel={() => setReview(null)}
          onConfirm={confirm}
        >
          <p>{describeOrder(review.order, review.preview)}</p>
          {review.preview && <OrderNotices order={review.order} preview={review.preview} />}
        </ConfirmPanel>
      ) : (
        <div className="tavrek-actions">
          <GlassButton type="submit" variant="primary" disabled={!canReview}>
            Review {isPaper && "paper "}
            {draft.action} {draft.sizeText || 0} {side.toUpperCase()}
          </GlassButton>
        </div>
      )}
      {/* What may come late stands below the button, which must not move away from the pointer. */}
      {order && preview && !review && <OrderNotices order={order} preview={preview} />}
      {!review && <PendingNotice summary={pending} />}
      {order && error && !current && (
        <NoticeBox tone="warn">This order could not be priced: {error}</NoticeBox>
      )}
      {draft.action === "sell" && (
        <NoticeBox>
          A sell fills only when it crosses a bid; above the best bid it rests on the book, as an offer and
          not an exit. So the price starts at the bid. “Your position here” closes a position in one click,
          with a cap on slippage.
        </NoticeBox>
      )}
    </form>
  );
}

/** Buying 10 YES at 62¢ for $6.20. */
function describeOrder(order: OrderRequest, preview: OrderPreview | null): string {
  const verb = order.action === "buy" ? "Buying" : "Selling";
  // The preview's price and size go before the order's own; until it is there the cost reads “…”.
  const price = formatCentsExact(preview?.priceCents ?? order.priceCents);
  const cost = preview ? `${formatUsdGrouped(preview.costUsd)}.` : "…";
  return `${verb} ${preview?.size ?? order.size} ${order.side.toUpperCase()} at ${price} for ${cost}`;
}
