/*
 * Draws the order fields and turns each change into a whole new draft for onEdit; it keeps no
 * state of its own. The price shown comes in apart from the draft, whose priceText is null while
 * the price follows the market. Turning from buying to selling sets it back to null, so a typed
 * price doesn't carry over to the other action, while size and order type stay.
 */
import type { RefObject } from "react";
import type { ContractSide } from "#model/engine/terminalMarkets";
import { Choices } from "#ui/kit/fields/Choices";
import { orderTypes } from "./orderOptions";
import { TicketField } from "./TicketField";
import type { TicketDraft } from "./ticketDraft";

export interface OrderFormProps {
  draft: TicketDraft;
  onEdit: (draft: TicketDraft) => void;
  /** The draft's own price, or what the market suggests. */
  priceText: string;
  /** While the field has the focus: a price that moved would mix with the one being typed. */
  onHoldPrice: (isHeld: boolean) => void;
  side: ContractSide;
  sizeField: RefObject<HTMLInputElement | null>;
}

export function OrderForm(props: OrderFormProps) {
  const { draft, onEdit, priceText, onHoldPrice, side, sizeField } = props;
  const sideName = side.toUpperCase();
  return (
    <>
      <Choices
        choices={[
          { id: "buy", label: `Buy ${sideName}`, tone: "win" },
          { id: "sell", label: `Sell ${sideName}`, tone: "loss" },
        ]}
        chosen={draft.action}
        onChoose={(action) => action !== draft.action && onEdit({ ...draft, action, priceText: null })}
      />
      <div className="tavrek-pair">
        <TicketField
          label="Price (probability ¢)"
          min={1}
          max={99}
          text={priceText}
          onChange={(priceText) => onEdit({ ...draft, priceText })}
          onFocus={() => onHoldPrice(true)}
          onBlur={() => {
            onHoldPrice(false);
            // An empty text is kept while the user types, and only here becomes null, which lets
            // the suggested price fill the field again. Without it the field would stay empty.
            if (priceText === "") onEdit({ ...draft, priceText: null });
          }}
        />
        <TicketField
          ref={sizeField}
          label="Size (contracts)"
          min={1}
          text={draft.sizeText}
          onChange={(sizeText) => onEdit({ ...draft, sizeText })}
        />
      </div>
      <Choices
        choices={orderTypes}
        chosen={draft.orderType}
        onChoose={(orderType) => onEdit({ ...draft, orderType })}
        isSmall
      />
    </>
  );
}
