import {
  type FormEvent,
  type RefObject,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
} from "react";
import type { ContractSide, MarketDetail } from "#model/engine/terminalMarkets";
import type { OrderPreview } from "#model/engine/terminalOrders";
import { joinClasses } from "#ui/glass/joinClasses";
import { Card } from "#ui/kit/Card";
import { readNumberField } from "#ui/kit/fields/numberFieldText";
import { LoadingNote } from "#ui/kit/LoadingNote";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { usePendingRequests } from "#ui/kit/spending/inFlight";
import { MoneyPill } from "#ui/kit/spending/MoneyPill";
import { PendingNotice } from "#ui/kit/spending/PendingNotice";
import { useBackendRunning } from "#ui/shell/store/useBackendRunning";
import { useIsPaper } from "#ui/shell/store/useConfig";
import { useEngineDownText } from "#ui/shell/store/useEngineDownText";
import { restingOrdersKey } from "../orderRequests";
import { OrderForm } from "./OrderForm";
import { OrderReview } from "./OrderReview";
import { ResultNotice } from "./ResultNotice";
import { StandingInstructionForm } from "./StandingInstructionForm";
import {
  clearSize,
  draftOrder,
  emptyDraft,
  readNewestQuote,
  seedDraft,
  type TicketDraft,
} from "./ticketDraft";
import { useTicketOrder } from "./useTicketOrder";
import "./ticket.css";

/** A price that the user chose elsewhere on the page, in cents of the viewed side. */
export interface PickedPrice {
  cents: number;
  /** When, so that the same price can be chosen again. */
  at: number;
}

export interface OrderTicketProps {
  conditionId: string;
  market: MarketDetail | null;
  /** Why there is no market. */
  problem?: string | null;
  /** The market's newest price is missing. */
  isOutdated?: boolean;
  side: ContractSide;
  /** Replaces the price in the ticket. */
  pickedPrice?: PickedPrice | null;
  /** Null while the price field is empty. */
  onPriceChange: (cents: number | null) => void;
  /** Whether an order waits for its confirmation. */
  onReviewChange?: (isReviewing: boolean) => void;
  onOpenTrack: () => void;
  /** After every order, whatever its outcome. */
  onOrderResult: () => void;
}

export function OrderTicket(props: OrderTicketProps) {
  const { conditionId, market, side, pickedPrice, onPriceChange, onOpenTrack, onOrderResult } = props;
  const isPaper = useIsPaper();
  const priceField = useRef<HTMLInputElement>(null);
  const sizeField = useRef<HTMLInputElement>(null);
  const [draft, setDraft] = useState(emptyDraft);
  const order = draftOrder(draft, conditionId, side, isPaper);
  const priceSource = `${conditionId} ${side}`;
  const willFollow = (preview: OrderPreview) =>
    market !== null &&
    !hasFocus(priceField) &&
    seedDraft(draft, priceSource, readNewestQuote(market, side, preview)) !== draft;
  const flow = useTicketOrder(conditionId, order, market, willFollow, ({ status, detail: sent }) => {
    if (status === "ok" && sent) setDraft((draft) => clearSize(draft, sent.size));
    onOrderResult();
  });
  const { startOver } = flow;
  // While a price is awaited, too: a slow engine would never get to answer for the newest one.
  const isPriceHeld = flow.reviewed !== null || flow.isSending || flow.isPricing;
  const quote = market && readNewestQuote(market, side, flow.preview);
  const seedPrice = () => {
    if (quote) setDraft((draft) => seedDraft(draft, priceSource, quote, isPriceHeld));
  };
  // Not while the field has the focus: the seeded price would mix with the one being typed.
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs when anything that the price follows from changes
  useLayoutEffect(() => {
    if (!hasFocus(priceField)) seedPrice();
  }, [priceSource, quote?.bid, quote?.ask, quote?.probability, draft, isPriceHeld]);

  const edit = (changed: Partial<TicketDraft>) => {
    setDraft((draft) => ({ ...draft, ...changed }));
    startOver();
  };
  const pick = useEffectEvent(() => {
    if (pickedPrice)
      edit({ priceText: String(pickedPrice.cents), seededFor: draft.action, seededPrice: null });
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: every choice counts, also of the same price
  useLayoutEffect(() => pick(), [pickedPrice?.at]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a change of side resets review and outcome
  useLayoutEffect(() => startOver(), [side, startOver]);

  const priceCents = readNumberField(draft.priceText);
  const reportPrice = useEffectEvent(onPriceChange);
  useEffect(() => reportPrice(priceCents), [priceCents]);
  const isReviewing = flow.reviewed !== null;
  const reportReview = useEffectEvent((isOpen: boolean) => props.onReviewChange?.(isOpen));
  useEffect(() => reportReview(isReviewing), [isReviewing]);

  // What the ticket told of its last order doesn't hold for one that is cancelled or repriced now.
  const isOrderChanging = usePendingRequests(restingOrdersKey(conditionId)).length > 0;
  const forgetResult = useEffectEvent(() => !isReviewing && startOver());
  useEffect(() => {
    if (isOrderChanging) forgetResult();
  }, [isOrderChanging]);

  const submit = (event: FormEvent) => {
    event.preventDefault();
    flow.review();
  };
  return (
    <Card
      className={joinClasses("tavrek-ticket-card is-ticket", isPaper && "is-paper")}
      header={
        <>
          <h3>Order ticket</h3>
          <MoneyPill isPaper={isPaper} />
        </>
      }
    >
      <div className="tavrek-ticket">
        {market ? (
          <>
            <form
              className="tavrek-ticket-form"
              noValidate
              onSubmit={submit}
              // Whoever has gone on to something else isn't called back by a review that opens.
              onBlur={flow.isReviewAwaited ? flow.cancel : undefined}
              onKeyDown={({ key }) => key === "Escape" && flow.cancel()}
            >
              <OrderForm
                draft={draft}
                onEdit={edit}
                side={side}
                preview={flow.preview}
                priceField={priceField}
                sizeField={sizeField}
                onPriceBlur={seedPrice}
              />
              <OrderReview
                draft={draft}
                order={order}
                conditionId={conditionId}
                side={side}
                isPaper={isPaper}
                isOutdated={props.isOutdated}
                flow={flow}
                sizeField={sizeField}
              />
            </form>
            {isPaper && (
              <NoticeBox>
                Paper orders fill from the real order book: at the price they would have walked to, never
                simply at the limit, and for no more than was resting. One that rests fills only once the
                market trades through its price, as its place in the queue can't be known.
              </NoticeBox>
            )}
          </>
        ) : (
          <>
            <MissingMarket problem={props.problem} />
            <PendingNotice summary={flow.pending} />
          </>
        )}
        {flow.outcome && (
          <ResultNotice isOk={flow.outcome.status === "ok"} isPaper={isPaper} onOpenTrack={onOpenTrack}>
            {flow.outcome.message}
          </ResultNotice>
        )}
        <StandingInstructionForm key={conditionId} conditionId={conditionId} market={market} side={side} />
      </div>
    </Card>
  );
}

function MissingMarket({ problem }: Pick<OrderTicketProps, "problem">) {
  const downText = useEngineDownText("this market");
  if (useBackendRunning()) return <LoadingNote problem={problem} />;
  return <NoticeBox tone="warn">{downText}</NoticeBox>;
}

function hasFocus(field: RefObject<HTMLElement | null>): boolean {
  return field.current !== null && field.current === document.activeElement;
}
