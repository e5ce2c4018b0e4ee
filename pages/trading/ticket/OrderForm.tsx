import type { RefObject } from "react";
import type { ContractSide } from "#model/engine/terminalMarkets";
import type { OrderPreview } from "#model/engine/terminalOrders";
import { Choices } from "#ui/kit/fields/Choices";
import { readNumberField } from "#ui/kit/fields/numberFieldText";
import { formatCentsExact, isMissing } from "#ui/kit/formatters";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { orderTypes } from "./orderOptions";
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

export function OrderForm(props: OrderFormProps) {
  const { draft, onEdit, side, preview, priceField, sizeField, onPriceBlur } = props;
  const sideName = side.toUpperCase();
  return (
    <>
      <Choices
        choices={[
          { id: "buy", label: `Buy ${sideName}`, tone: "win" },
          { id: "sell", label: `Sell ${sideName}`, tone: "loss" },
        ]}
        chosen={draft.action}
        onChoose={(action) => onEdit({ action })}
      />
      <div className="tavrek-pair">
        <TicketField
          ref={priceField}
          label="Price (probability ¢)"
          min={1}
          max={99}
          text={draft.priceText}
          onChange={(priceText) => onEdit({ priceText, seededPrice: null })}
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
      <Choices
        choices={orderTypes}
        chosen={draft.orderType}
        onChoose={(orderType) => onEdit({ orderType })}
        isSmall
      />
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

interface RestingWarningProps {
  draft: TicketDraft;
  preview: OrderPreview;
}

function RestingWarning({ draft: { action, priceText }, preview }: RestingWarningProps) {
  const touch =
    action === "buy"
      ? { name: "best ask", cents: preview.bestAskCents }
      : { name: "best bid", cents: preview.bestBidCents };
  return (
    <NoticeBox tone="warn">
      At {formatCentsExact(preview.priceCents ?? readNumberField(priceText))} this {action}{" "}
      <b>will rest on the book, not fill</b>
      {!isMissing(touch.cents) && ` — the ${touch.name} is ${formatCentsExact(touch.cents)}`}. It is not a
      position until someone takes it. Switch to Marketable to cross now.
    </NoticeBox>
  );
}
