import type { RefObject } from "react";
import type { ContractSide } from "../../../model/engine/terminalMarkets";
import type { OrderAction, OrderPreview } from "../../../model/engine/terminalOrders";
import { joinClasses } from "../../../ui/glass/joinClasses";
import { NoticeBox } from "../../../ui/kit/NoticeBox";
import { orderTypes } from "../../../ui/kit/tables/terminalTables";
import { RestingWarning } from "./RestingWarning";
import { TicketField } from "./TicketField";
import type { TicketDraft } from "./ticketDraft";

export interface OrderFormProps {
  draft: TicketDraft;
  onEdit: (change: Partial<TicketDraft>) => void;
  side: ContractSide;
  preview: OrderPreview | null;
  priceField: RefObject<HTMLInputElement | null>;
  sizeField: RefObject<HTMLInputElement | null>;
  onPriceBlur: () => void;
}

const actions: { id: OrderAction; label: string; tone: string }[] = [
  { id: "buy", label: "Buy", tone: "is-win" },
  { id: "sell", label: "Sell", tone: "is-loss" },
];

export function OrderForm(props: OrderFormProps) {
  const { draft, onEdit, side, preview, priceField, sizeField, onPriceBlur } = props;
  return (
    <>
      <div className="tavrek-choices">
        {actions.map(({ id, label, tone }) => (
          <button
            key={id}
            type="button"
            aria-pressed={id === draft.action}
            className={joinClasses("tavrek-choice", id === draft.action && "is-on", tone)}
            onClick={() => onEdit({ action: id })}
          >
            {label} {side.toUpperCase()}
          </button>
        ))}
      </div>
      <div className="tavrek-pair">
        <TicketField
          ref={priceField}
          label="Price (probability ¢)"
          min={1}
          max={99}
          text={draft.priceText}
          onChange={(priceText) => onEdit({ priceText })}
          onBlur={onPriceBlur}
        />
        <TicketField
          ref={sizeField}
          label="Size (contracts)"
          min={1}
          text={draft.sizeText}
          onChange={(sizeText) => onEdit({ sizeText })}
        />
      </div>
      {draft.orderType === "GTC" && preview?.crossesNow === false && (
        <RestingWarning draft={draft} preview={preview} />
      )}
      <div className="tavrek-choices">
        {orderTypes.map(({ id, label, hint }) => (
          <button
            key={id}
            type="button"
            aria-pressed={id === draft.orderType}
            className={joinClasses("tavrek-choice is-sm", id === draft.orderType && "is-on")}
            title={hint}
            onClick={() => onEdit({ orderType: id })}
          >
            {label}
          </button>
        ))}
      </div>
      {draft.action === "sell" && (
        <NoticeBox>
          A sell fills only when it crosses a bid; above the best bid it rests on the book, as an offer and
          not an exit. So the price starts at the bid. “Your position here” closes a position in one click,
          with a cap on slippage.
        </NoticeBox>
      )}
    </>
  );
}
