import { type FormEvent, useEffect, useRef, useState } from "react";
import type { MarketDetail } from "#model/engine/terminalMarkets";
import type { OrderPreview, OrderRequest } from "#model/engine/terminalOrders";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { readNumberField } from "#ui/kit/fields/numberFieldText";
import { formatCentsExact, formatUsdGrouped } from "#ui/kit/formatters";
import { LoadingNote } from "#ui/kit/LoadingNote";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { onWake } from "#ui/kit/polling/onWake";
import { ConfirmPanel } from "#ui/kit/spending/ConfirmPanel";
import { useInFlight } from "#ui/kit/spending/inFlight";
import { type Outcome, outcomeOfReply } from "#ui/kit/spending/outcome";
import { PendingNotice } from "#ui/kit/spending/PendingNotice";
import { useBackendRunning } from "#ui/shell/store/useBackendRunning";
import { useEngineDownText } from "#ui/shell/store/useEngineDownText";
import { usePreview } from "../usePreview";
import { OrderFigures } from "./OrderFigures";
import { OrderForm, type OrderFormProps } from "./OrderForm";
import { OrderNotices } from "./OrderNotices";
import { ResultNotice } from "./ResultNotice";
import { draftOrder, suggestPrice, type TicketDraft } from "./ticketDraft";

export interface OrderEditorProps extends Pick<OrderFormProps, "draft" | "onEdit" | "side"> {
  conditionId: string;
  market: MarketDetail | null;
  /** Why there is no market. */
  problem: string | null;
  isPaper: boolean;
  /** Gets the price that the ticket shows; null while there is none. */
  onPriceChange: (cents: number | null) => void;
  onOpenTrack: () => void;
  /** After every order, whatever its outcome. */
  onOrderResult: () => void;
}

/** What has become of a draft. It holds for that very one: each edit makes another, and so ends review and outcome. */
interface Progress {
  draft: TicketDraft;
  /** Stands still until it is sent or ended. Its preview may come a little later. */
  review?: { order: OrderRequest; preview: OrderPreview | null };
  outcome?: Outcome;
}

/** Keeps typing from asking for a preview at every key. */
const TYPING_MS = 250;
const REVIEW_MS = 60_000;

/** An order by hand, from its first key to its outcome. Its key names the market, side and mode. */
export function OrderEditor(props: OrderEditorProps) {
  const { draft, onEdit, conditionId, market, side, isPaper } = props;
  const { problem, onPriceChange, onOpenTrack, onOrderResult } = props;
  const sizeField = useRef<HTMLInputElement>(null);
  const [progress, setProgress] = useState<Progress>({ draft });
  const { review, outcome }: Progress = progress.draft === draft ? progress : { draft };
  const [heldPriceText, setHeldPriceText] = useState<string | null>(null);
  // They end with the engine, which takes the market and the form along.
  if (review && !market) setProgress({ draft });
  if (heldPriceText !== null && !market) setHeldPriceText(null);

  const stillPriceText = review ? String(review.order.priceCents) : heldPriceText;
  const priceText =
    draft.priceText ?? stillPriceText ?? (market ? suggestPrice(market, side, draft.action) : "");
  const priceCents = readNumberField(priceText);
  useEffect(() => onPriceChange(priceCents), [priceCents, onPriceChange]);

  const terms = { conditionId, side, paper: isPaper };
  const order = draftOrder(draft, priceText, terms);
  const { current, last, error } = usePreview(
    market && (review?.order ?? order),
    tavrek.terminal.preview,
    review ? 0 : TYPING_MS,
  );
  if (review && !review.preview && current) {
    const isBlocked = current.blockers.length > 0;
    setProgress(isBlocked ? { draft } : { draft, review: { ...review, preview: current } });
  }
  const preview = review?.preview ?? last;
  const isReviewing = review !== undefined;

  useEffect(() => {
    if (!isReviewing) return;
    const end = () => setProgress({ draft });
    const timer = setTimeout(end, REVIEW_MS);
    const stopWaking = onWake(end);
    return () => {
      clearTimeout(timer);
      stopWaking();
    };
  }, [isReviewing, draft]);

  const { pending, send } = useInFlight<TicketDraft>(`order ${conditionId} ${isPaper ? "paper" : "live"}`, {
    onSettled(outcome) {
      // The next order may have been typed meanwhile.
      const isDone = outcome.status === "ok" && outcome.detail === draft;
      const next = isDone ? { ...draft, sizeText: "" } : draft;
      onEdit(next);
      setProgress({ draft: next, outcome });
      onOrderResult();
    },
  });
  const isSending = pending !== null;
  const canReview = order !== null && !isSending && !current?.blockers.length;

  const startReview = (event: FormEvent) => {
    event.preventDefault();
    if (canReview) setProgress({ draft, review: { order, preview: current } });
  };
  const confirm = () => {
    if (!review?.preview) return;
    const { order, preview } = review;
    const place = isPaper ? tavrek.terminal.paperPlace : tavrek.terminal.place;
    void send(describeOrder(order, preview), async () => ({
      ...outcomeOfReply(await place({ ...order, confirmUsd: preview.costUsd ?? 0 })),
      detail: draft,
    }));
  };
  return (
    <>
      {market ? (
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
              onCancel={() => setProgress({ draft })}
              onConfirm={confirm}
            >
              <p>{describeOrder(review.order, review.preview)}</p>
              {review.preview && <OrderNotices order={review.order} preview={review.preview} />}
            </ConfirmPanel>
          ) : (
            <>
              <div className="tavrek-actions">
                <GlassButton type="submit" variant="primary" disabled={!canReview}>
                  Review {isPaper && "paper "}
                  {draft.action} {draft.sizeText || 0} {side.toUpperCase()}
                </GlassButton>
              </div>
              {/* What may come late stands below the button, which must not move away from the pointer. */}
              {order && preview && <OrderNotices order={order} preview={preview} />}
            </>
          )}
          {order && error && !current && (
            <NoticeBox tone="warn">This order could not be priced: {error}</NoticeBox>
          )}
        </form>
      ) : (
        <MissingMarket problem={problem} />
      )}
      {!review && <PendingNotice summary={pending} />}
      {isPaper && (
        <NoticeBox>
          Paper orders fill from the real order book: at the price they would have walked to, never simply at
          the limit, and for no more than was resting. One that rests fills only once the market trades
          through its price, as its place in the queue can't be known.
        </NoticeBox>
      )}
      {outcome && (
        <ResultNotice isOk={outcome.status === "ok"} isPaper={isPaper} onOpenTrack={onOpenTrack}>
          {outcome.message}
        </ResultNotice>
      )}
    </>
  );
}

function MissingMarket({ problem }: Pick<OrderEditorProps, "problem">) {
  const downText = useEngineDownText("this market");
  if (useBackendRunning()) return <LoadingNote problem={problem} />;
  return <NoticeBox tone="warn">{downText}</NoticeBox>;
}

/** Buying 10 YES at 62¢ for $6.20. */
function describeOrder(order: OrderRequest, preview: OrderPreview | null): string {
  const verb = order.action === "buy" ? "Buying" : "Selling";
  const price = formatCentsExact(preview?.priceCents ?? order.priceCents);
  const cost = preview ? `${formatUsdGrouped(preview.costUsd)}.` : "…";
  return `${verb} ${preview?.size ?? order.size} ${order.side.toUpperCase()} at ${price} for ${cost}`;
}
