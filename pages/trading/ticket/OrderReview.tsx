import type { RefObject } from "react";
import type { ContractSide } from "#model/engine/terminalMarkets";
import type { OrderRequest } from "#model/engine/terminalOrders";
import { GlassButton } from "#ui/glass/GlassButton";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { BlockerNotices } from "#ui/kit/spending/BlockerNotices";
import { ConfirmPanel } from "#ui/kit/spending/ConfirmPanel";
import { PendingNotice } from "#ui/kit/spending/PendingNotice";
import { PracticeNote } from "#ui/shell/practice/PracticeNote";
import { PreviewFigures } from "./PreviewFigures";
import type { TicketDraft } from "./ticketDraft";
import { describeOrder, type TicketFlow } from "./useTicketOrder";

export interface OrderReviewProps {
  draft: TicketDraft;
  order: OrderRequest | null;
  side: ContractSide;
  isPaper: boolean;
  flow: TicketFlow;
  sizeField: RefObject<HTMLInputElement | null>;
}

/** What the order would cost, and the way from there to sending it. */
export function OrderReview({ draft, order, side, isPaper, flow, sizeField }: OrderReviewProps) {
  const { preview, reviewed } = flow;
  const sideName = side.toUpperCase();
  return (
    <>
      <PreviewFigures preview={preview} isPricing={flow.isPricing} isPaper={isPaper} />
      {preview && <BlockerNotices warnings={preview.warnings} blockers={flow.blockers} />}
      {!preview && flow.isPricingFailed && (
        <NoticeBox tone="warn">This order could not be priced. Change it to ask again.</NoticeBox>
      )}
      {flow.hasPriceMoved && (
        <NoticeBox tone="warn">
          The price moved while you were confirming — read the new cost and confirm again.
        </NoticeBox>
      )}
      {!reviewed && <PendingNotice summary={flow.pending} />}
      {reviewed && order ? (
        <ConfirmPanel
          isPaper={isPaper}
          canConfirm={flow.canConfirm}
          isSending={flow.isSending}
          returnFocusTo={sizeField}
          onCancel={flow.cancel}
          onConfirm={flow.confirm}
        >
          <p>{describeOrder(order, reviewed)}</p>
          {!isPaper && <PracticeNote />}
        </ConfirmPanel>
      ) : (
        <GlassButton type="submit" variant="primary" isWide disabled={!flow.canReview}>
          Review {isPaper && "paper "}
          {draft.action} {draft.sizeText || 0} {sideName}
        </GlassButton>
      )}
    </>
  );
}
