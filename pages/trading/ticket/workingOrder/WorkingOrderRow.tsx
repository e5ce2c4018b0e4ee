import { useRef } from "react";
import type { WorkingOrder } from "#model/engine/terminalOrders";
import { GlassButton } from "#ui/glass/GlassButton";
import { formatCentsExact, formatUsdGrouped, isMissing, missingMark } from "#ui/kit/formatters";
import { ignoreRepeats } from "#ui/kit/ignoreRepeats";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { BlockerNotices } from "#ui/kit/spending/BlockerNotices";
import { ConfirmPanel } from "#ui/kit/spending/ConfirmPanel";
import { useInFlight } from "#ui/kit/spending/inFlight";
import { PendingNotice } from "#ui/kit/spending/PendingNotice";
import { useBackendRunning } from "#ui/shell/store/useBackendRunning";
import { orderOrigins } from "../../orderOrigins";
import { CANCEL_SUMMARY, cancelKey, cancelOrder } from "../../orderRequests";
import { useReprice } from "./useReprice";

export interface WorkingOrderRowProps {
  order: WorkingOrder;
  onChanged: () => void;
}

/** A resting order of the wallet: leave it, cancel it, or make it fill now. */
export function WorkingOrderRow({ order, onChanged }: WorkingOrderRowProps) {
  const row = useRef<HTMLElement>(null);
  const { replacement, offered, note, flow, open, close } = useReprice(order, onChanged);
  const cancelling = useInFlight(cancelKey(order), { onSettled: onChanged });
  const isLocked = !useBackendRunning() || cancelling.pending !== null;

  return (
    <section ref={row} tabIndex={-1} className="tavrek-working-order">
      <p>{describeWorkingOrder(order)}</p>
      {order.origin !== "manual" && (
        <p className="tavrek-hint">Placed by: {orderOrigins[order.origin] ?? order.origin}</p>
      )}
      <NoticeBox>{note}</NoticeBox>
      {!offered && <PendingNotice summary={flow.pending} />}
      {offered ? (
        <ConfirmPanel
          isPaper={false}
          cancelLabel="Keep it resting"
          confirmLabel="Confirm reprice"
          sendingLabel="Working…"
          amountUsd={flow.preview?.costUsd}
          canConfirm={flow.canConfirm}
          isSending={flow.isSending}
          returnFocusTo={row}
          onCancel={close}
          onConfirm={flow.confirm}
        >
          {flow.blockers.length > 0 ? (
            <BlockerNotices blockers={flow.blockers.slice(0, 1)} />
          ) : (
            <p>
              Cancel and re-send {offered.size} {offered.side.toUpperCase()} as a marketable {offered.action}{" "}
              at {formatCentsExact(offered.priceCents)} for{" "}
              {flow.preview ? `${formatUsdGrouped(flow.preview.costUsd)}.` : "…"}
            </p>
          )}
        </ConfirmPanel>
      ) : (
        <div className="tavrek-pair">
          <GlassButton
            isSmall
            disabled={isLocked}
            onClick={() => cancelling.send(CANCEL_SUMMARY, () => cancelOrder(order))}
            {...ignoreRepeats}
          >
            Cancel
          </GlassButton>
          <GlassButton
            isSmall
            disabled={isLocked || flow.isSending || !replacement}
            title={replacement ? undefined : "We could not read the touch, so there is no price to cross to."}
            onClick={open}
          >
            Reprice to fill
          </GlassButton>
        </div>
      )}
    </section>
  );
}

/** Working · Buy 10 YES @ 42¢ · 4 of 10 filled · best ask 45.5¢ — not a position until it fills */
function describeWorkingOrder(order: WorkingOrder): string {
  const { action, side, priceCents, bestTouchCents } = order;
  const size = order.size ?? missingMark;
  const price = formatCentsExact(priceCents);
  const name = action === "buy" ? "Buy" : "Sell";
  const touchName = action === "buy" ? "best ask" : "best bid";
  const touch = isMissing(bestTouchCents) ? [] : [`${touchName} ${formatCentsExact(bestTouchCents)}`];
  const parts = [
    "Working",
    `${name} ${size} ${side.toUpperCase()} @ ${price}`,
    `${order.filledSize ?? 0} of ${size} filled`,
    ...touch,
  ];
  return `${parts.join(" · ")} — not a position until it fills`;
}
