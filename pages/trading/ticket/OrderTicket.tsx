/*
 * Puts a card on screen for ordering one side of a market by hand, with the form for standing
 * instructions below it. A draft that the parent owns passes through OneOrder into OrderEditor,
 * and comes back as an order that goes to the paper or the live call. The reply becomes an
 * outcome, which is stored together with the draft it belongs to and vanishes once that draft is
 * replaced. Without a market, a notice takes the editor's place.
 */
import { useState } from "react";
import type { MarketDetail } from "#model/engine/terminalMarkets";
import type { OrderRequest } from "#model/engine/terminalOrders";
import { tavrek } from "#ui/bridge";
import { joinClasses } from "#ui/glass/joinClasses";
import { Card } from "#ui/kit/Card";
import { LoadingNote } from "#ui/kit/LoadingNote";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { useInFlight } from "#ui/kit/spending/inFlight";
import { MoneyPill } from "#ui/kit/spending/MoneyPill";
import { type Outcome, outcomeOfReply } from "#ui/kit/spending/outcome";
import { PendingNotice } from "#ui/kit/spending/PendingNotice";
import { useBackendRunning } from "#ui/shell/store/useBackendRunning";
import { useIsPaper } from "#ui/shell/store/useConfig";
import { useEngineDownText } from "#ui/shell/store/useEngineDownText";
import { OrderEditor, type OrderEditorProps } from "./OrderEditor";
import { ResultNotice } from "./ResultNotice";
import { StandingInstructionForm } from "./StandingInstructionForm";
import type { TicketDraft } from "./ticketDraft";
import "./ticket.css";

export interface OrderTicketProps
  extends Pick<OrderEditorProps, "conditionId" | "side" | "draft" | "onEdit" | "onPriceChange"> {
  /**
   * Null swaps the editor for a notice and hides the standing form.
   */
  market: MarketDetail | null;
  /** Why there is no market. */
  problem: string | null;
  onOpenTrack: () => void;
  /** After every order, whatever its outcome. */
  onOrderResult: () => void;
}

/** Trading one side of a market by hand. */
export function OrderTicket(props: OrderTicketProps) {
  // The key of OneOrder holds market, side and account mode, so a change of one of them drops its
  // stored result. The standing form is keyed by market alone and keeps its text when the side
  // changes.
  const { conditionId, market, side } = props;
  const isPaper = useIsPaper();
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
        <OneOrder key={`${conditionId} ${side} ${isPaper}`} isPaper={isPaper} {...props} />
        <StandingInstructionForm key={conditionId} conditionId={conditionId} market={market} side={side} />
      </div>
    </Card>
  );
}

interface OneOrderProps extends OrderTicketProps {
  isPaper: boolean;
}

/** An order by hand, from its first key to its outcome. */
function OneOrder({ market, problem, onOpenTrack, onOrderResult, ...editor }: OneOrderProps) {
  const { conditionId, draft, onEdit, isPaper } = editor;
  /** Shown until the next edit. */
  const [result, setResult] = useState<{ draft: TicketDraft; outcome: Outcome } | null>(null);
  // Compared by identity, not by content: an edit that brings a new draft object hides the outcome
  // without a reset. This relies on the parent handing back the very object that onEdit gave it.
  const outcome = result?.draft === draft ? result.outcome : null;
  // The side is not part of this key, so YES and NO of a market share it, while paper and live
  // differ.
  const { pending, send } = useInFlight<string>(`order ${conditionId} ${isPaper ? "paper" : "live"}`, {
    // With "10" sent and "10" still in the field, a success empties it; if it reads "25" by then,
    // the text stays. A failure keeps it too.
    onSettled(outcome) {
      // The next size may have been typed meanwhile.
      const isDone = outcome.status === "ok" && outcome.detail === draft.sizeText;
      // One new object goes to both onEdit and setResult. Two separate copies would fail the
      // identity check above, and the outcome would not show.
      const next = { ...draft, sizeText: isDone ? "" : draft.sizeText };
      onEdit(next);
      setResult({ draft: next, outcome });
      onOrderResult();
    },
  });
  const place = async (order: OrderRequest) => {
    const reply = await (isPaper ? tavrek.terminal.paperPlace(order) : tavrek.terminal.place(order));
    // This draft is the one from the render in which the order was sent, so even after the await
    // the detail is the text as sent.
    return { ...outcomeOfReply(reply), detail: draft.sizeText };
  };
  return (
    <>
      {market ? (
        <OrderEditor
          {...editor}
          market={market}
          pending={pending}
          onSend={(order, summary) => {
            // Sending needn't change the draft, so the previous outcome would otherwise stay
            // visible beside the new order.
            setResult(null);
            void send(summary, () => place(order));
          }}
        />
      ) : (
        <>
          <MissingMarket problem={problem} />
          <PendingNotice summary={pending} />
        </>
      )}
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

function MissingMarket({ problem }: Pick<OrderTicketProps, "problem">) {
  // Read before the early return, because hooks must run in the same order on every render.
  const downText = useEngineDownText("this market");
  if (useBackendRunning()) return <LoadingNote problem={problem} />;
  return <NoticeBox tone="warn">{downText}</NoticeBox>;
}
