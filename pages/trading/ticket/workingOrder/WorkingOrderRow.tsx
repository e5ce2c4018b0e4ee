import { useRef, useState } from "react";
import type { WorkingOrder } from "#model/engine/terminalOrders";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { formatCentsExact, formatUsdGrouped } from "#ui/kit/formatters";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { BlockerNotices } from "#ui/kit/spending/BlockerNotices";
import { ConfirmPanel } from "#ui/kit/spending/ConfirmPanel";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import { useToast } from "#ui/kit/toasts/useToast";
import { orderOrigins } from "../../orderOrigins";
import { describeWorkingOrder } from "./describeWorkingOrder";
import { useReprice } from "./useReprice";

export interface WorkingOrderRowProps {
  order: WorkingOrder;
  onChanged: () => void;
}

/** A resting order of the wallet: leave it, cancel it, or make it fill now. */
export function WorkingOrderRow({ order, onChanged }: WorkingOrderRowProps) {
  const toast = useToast();
  const row = useRef<HTMLElement>(null);
  const [isCancelling, setIsCancelling] = useState(false);
  const { replacement, asked, note, flow, ask, leave } = useReprice(order, onChanged);
  const isBusy = isCancelling || flow.isPricing || flow.isSending;

  const cancel = async () => {
    setIsCancelling(true);
    try {
      const { ok, message } = await tavrek.terminal.cancel(order.orderId);
      toast[ok ? "success" : "error"](message);
    } catch (error) {
      toast.error(friendlyError(error));
    }
    onChanged();
    setIsCancelling(false);
  };

  return (
    <section ref={row} tabIndex={-1} className="tavrek-working-order">
      <p>{describeWorkingOrder(order)}</p>
      {order.origin !== "manual" && (
        <p className="tavrek-hint">Placed by: {orderOrigins[order.origin] ?? order.origin}</p>
      )}
      <NoticeBox>{note}</NoticeBox>
      {asked && flow.preview ? (
        <ConfirmPanel
          isPaper={false}
          cancelLabel="Keep it resting"
          confirmLabel="Confirm reprice"
          sendingLabel="Working…"
          canConfirm={flow.canConfirm}
          isSending={flow.isSending}
          returnFocusTo={row}
          onCancel={leave}
          onConfirm={flow.confirm}
        >
          {flow.isBlocked ? (
            <BlockerNotices blockers={flow.preview.blockers.slice(0, 1)} />
          ) : (
            <p>
              Cancel and re-send {asked.size} {asked.side.toUpperCase()} as a marketable {asked.action} at{" "}
              {formatCentsExact(asked.priceCents)} for {formatUsdGrouped(flow.preview.costUsd ?? 0)}.
            </p>
          )}
        </ConfirmPanel>
      ) : (
        <div className="tavrek-pair">
          <GlassButton isSmall disabled={isBusy} onClick={cancel}>
            Cancel
          </GlassButton>
          <GlassButton
            isSmall
            disabled={isBusy || !replacement}
            title={replacement ? undefined : "We could not read the touch, so there is no price to cross to."}
            onClick={ask}
          >
            Reprice to fill
          </GlassButton>
        </div>
      )}
    </section>
  );
}
