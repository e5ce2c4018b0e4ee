/*
 * Tells the user that an order will wait on the book, and which price it fails to meet. It does no
 * check of its own: whoever renders it has decided that.
 */
import type { OrderPreview } from "#model/engine/terminalOrders";
import { readNumberField } from "#ui/kit/fields/numberFieldText";
import { formatCentsExact, isMissing } from "#ui/kit/formatters";
import { NoticeBox } from "#ui/kit/NoticeBox";
import type { TicketDraft } from "./ticketDraft";

export interface RestingWarningProps {
  draft: TicketDraft;
  preview: OrderPreview;
}

export function RestingWarning({ draft: { action, priceText }, preview }: RestingWarningProps) {
  // A buy fills against asks and a sell against bids. If that price is missing, its clause is left
  // out.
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
