import { type FormEvent, useEffect, useEffectEvent, useLayoutEffect, useRef } from "react";
import type { ContractSide, MarketDetail } from "#model/engine/terminalMarkets";
import { backendDownText } from "#model/texts/backendDownText";
import { joinClasses } from "#ui/glass/joinClasses";
import { Card } from "#ui/kit/Card";
import { readNumberField } from "#ui/kit/fields/numberFieldText";
import { LoadingNote } from "#ui/kit/LoadingNote";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { MoneyPill } from "#ui/kit/spending/MoneyPill";
import { useEngineRunning } from "#ui/shell/store/useEngineRunning";
import { useIsPaper } from "../useIsPaper";
import { OrderForm } from "./OrderForm";
import { OrderReview } from "./OrderReview";
import { ResultNotice } from "./ResultNotice";
import { StandingInstructionForm } from "./standing/StandingInstructionForm";
import { draftOrder, type TicketDraft } from "./ticketDraft";
import { useTicketDraft } from "./useTicketDraft";
import { useTicketOrder } from "./useTicketOrder";
import "./ticket.css";

/** A price that the user chose elsewhere on the page, in cents of the viewed side. */
export interface PickedPrice {
  cents: number;
  /** When, so that the same price can be chosen again. */
  at: number;
}

export interface OrderTicketProps {
  market: MarketDetail | null;
  side: ContractSide;
  /** Replaces the price in the ticket. */
  pickedPrice?: PickedPrice | null;
  /** Null while the price field is empty. */
  onPriceChange: (cents: number | null) => void;
  onOpenTrack: () => void;
  /** After every answer to an order, and after none. */
  onOrderResult: () => void;
}

export function OrderTicket(props: OrderTicketProps) {
  const { market, side, pickedPrice, onPriceChange, onOpenTrack, onOrderResult } = props;
  const isPaper = useIsPaper();
  const sizeField = useRef<HTMLInputElement>(null);
  const { draft, change, clearSize, priceField, onPriceBlur } = useTicketDraft(market, side);
  const order = draftOrder(draft, market, side, isPaper);
  const flow = useTicketOrder(market?.conditionId, order, isPaper, ({ status, detail: sent }) => {
    if (status === "ok" && sent) clearSize(sent.size);
    onOrderResult();
  });
  const { startOver } = flow;

  const edit = (changed: Partial<TicketDraft>) => {
    change(changed);
    startOver();
  };
  const pick = useEffectEvent(() => {
    if (pickedPrice) edit({ priceText: String(pickedPrice.cents), seededFor: draft.action, ownPrice: null });
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: every choice counts, also of the same price
  useLayoutEffect(() => pick(), [pickedPrice?.at]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: what was read for one side is not for the other
  useLayoutEffect(() => startOver(), [side, startOver]);

  const priceCents = readNumberField(draft.priceText);
  const reportPrice = useEffectEvent(onPriceChange);
  useEffect(() => reportPrice(priceCents), [priceCents]);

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
      {market ? (
        <div className="tavrek-ticket">
          <form className="tavrek-ticket-form" noValidate onSubmit={submit}>
            <OrderForm
              draft={draft}
              onEdit={edit}
              side={side}
              preview={flow.preview}
              priceField={priceField}
              sizeField={sizeField}
              onPriceBlur={onPriceBlur}
            />
            <OrderReview
              draft={draft}
              order={order}
              side={side}
              isPaper={isPaper}
              flow={flow}
              sizeField={sizeField}
            />
          </form>
          {isPaper && (
            <NoticeBox>
              Paper orders fill from the real order book: at the price they would have walked to, never simply
              at the limit, and for no more than was resting. One that rests fills only once the market trades
              through its price, as its place in the queue can't be known.
            </NoticeBox>
          )}
          {flow.outcome && (
            <ResultNotice isOk={flow.outcome.status === "ok"} isPaper={isPaper} onOpenTrack={onOpenTrack}>
              {flow.outcome.message}
            </ResultNotice>
          )}
          <StandingInstructionForm key={market.conditionId} market={market} side={side} />
        </div>
      ) : (
        <div className="tavrek-card-body">
          <MissingMarket />
        </div>
      )}
    </Card>
  );
}

function MissingMarket() {
  if (useEngineRunning()) return <LoadingNote />;
  return <NoticeBox tone="warn">{backendDownText("this market")}</NoticeBox>;
}
