/*
 * Warns of a GTC order that would wait on the book, and passes the preview's own warnings and
 * blockers on to be shown. The first warning needs crossesNow to be exactly false, so a preview
 * that doesn't tell gives none.
 */
import type { OrderPreview, OrderRequest } from "#model/engine/terminalOrders";
import { formatCentsExact, isMissing } from "#ui/kit/formatters";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { BlockerNotices } from "#ui/kit/spending/BlockerNotices";

export interface OrderNoticesProps {
  order: OrderRequest;
  preview: OrderPreview;
}

/** What the user has to know of an order before it is sent. */
export function OrderNotices({ order, preview }: OrderNoticesProps) {
  return (
    <>
      {order.orderType === "GTC" && preview.crossesNow === false && (
        <RestingWarning order={order} preview={preview} />
      )}
      <BlockerNotices warnings={preview.warnings} blockers={preview.blockers} />
    </>
  );
}

function RestingWarning({ order: { action, priceCents }, preview }: OrderNoticesProps) {
  // The price this order would have to reach: a buy at 62¢ with the best ask at 66¢ rests and
  // names 66¢; a missing quote leaves that part out.
  const touch =
    action === "buy"
      ? { name: "best ask", cents: preview.bestAskCents }
      : { name: "best bid", cents: preview.bestBidCents };
  return (
    <NoticeBox tone="warn">
      At {formatCentsExact(preview.priceCents ?? priceCents)} this {action}{" "}
      <b>will rest on the book, not fill</b>
      {!isMissing(touch.cents) && ` — the ${touch.name} is ${formatCentsExact(touch.cents)}`}. It is not a
      position until someone takes it. Switch to Marketable to cross now.
    </NoticeBox>
  );
}
