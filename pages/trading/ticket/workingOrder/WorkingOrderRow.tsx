/*
 * Shows one resting order with its two ways out: cancelling it, or replacing it with an order that
 * fills now. A replacement is drafted from the listed order on every render. Opening the panel
 * hands that draft to usePreview, which prices it through priceAtTouch, and confirming sends the
 * priced offer through reprice. Both actions run under keys taken from the order, and both call
 * onChanged once they settle, so the parent can react to the new state of the book.
 */
import { useRef, useState } from "react";
import type { OrderRequest, WorkingOrder } from "#model/engine/terminalOrders";
import { GlassButton } from "#ui/glass/GlassButton";
import { joinClasses } from "#ui/glass/joinClasses";
import { formatCentsExact, formatUsdGrouped, isMissing, missingMark } from "#ui/kit/formatters";
import { ignoreRepeats } from "#ui/kit/ignoreRepeats";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { BlockerNotices } from "#ui/kit/spending/BlockerNotices";
import { ConfirmPanel, type ConfirmPanelProps } from "#ui/kit/spending/ConfirmPanel";
import { useInFlight } from "#ui/kit/spending/inFlight";
import { PendingNotice } from "#ui/kit/spending/PendingNotice";
import { useBackendRunning } from "#ui/shell/store/useBackendRunning";
import { orderOrigins } from "../../orderOrigins";
import { CANCEL_SUMMARY, cancelKey, cancelOrder, restingOrderKey } from "../../orderRequests";
import { usePreview } from "../../usePreview";
import { draftReplacement, priceAtTouch, reprice } from "./reprice";

export interface WorkingOrderRowProps {
  order: WorkingOrder;
  /** It has left the book, and its row only stays until the pointer does. */
  isGone: boolean;
  onChanged: () => void;
}

/** A resting order of the wallet: leave it, cancel it, or make it fill now. */
export function WorkingOrderRow({ order, isGone, onChanged }: WorkingOrderRowProps) {
  // Handed to the panel as the place that focus returns to. The section's tabIndex of -1 lets a
  // script focus it without adding a tab stop.
  const row = useRef<HTMLElement>(null);
  const [isOpen, setIsOpen] = useState(false);
  // What the last reprice came to. It outlives the panel and goes when the panel is opened again.
  const [note, setNote] = useState<string | null>(null);
  const replacement = draftReplacement(order);
  // Setting state during render makes React render again at once. Without it the panel would be
  // hidden while the draft is null, then reappear unasked when a touch comes back.
  if (isOpen && !replacement) setIsOpen(false);
  const repricing = useInFlight<string>(restingOrderKey(order), {
    // The detail goes first: after a failed cancel the message is only the bare reason, while the
    // detail also says that nothing was repriced.
    onSettled({ message, detail }) {
      setNote(detail ?? message);
      setIsOpen(false);
      onChanged();
    },
  });
  const cancelling = useInFlight(cancelKey(order), { onSettled: onChanged });
  // The hook stands first in the chain, so no short circuit can skip it and change the order of
  // hooks between renders.
  const isLocked = !useBackendRunning() || isGone || cancelling.pending !== null;
  const open = () => {
    setNote(null);
    setIsOpen(true);
  };
  // Takes the offer, not the listed draft, so the summary names what is really sent: 6 of side
  // "yes" at 46 reads "Repricing 6 YES to 46¢." The promise is dropped because the outcome arrives
  // through onSettled.
  const confirm = (replacement: OrderRequest) => {
    const { size, side, priceCents } = replacement;
    const summary = `Repricing ${size} ${side.toUpperCase()} to ${formatCentsExact(priceCents)}.`;
    void repricing.send(summary, () => reprice(order, replacement));
  };

  return (
    <section ref={row} tabIndex={-1} className={joinClasses("tavrek-working-order", isGone && "tavrek-gone")}>
      <p>{describeWorkingOrder(order)}</p>
      {order.origin !== "manual" && (
        <p className="tavrek-hint">Placed by: {orderOrigins[order.origin] ?? order.origin}</p>
      )}
      <NoticeBox>{note}</NoticeBox>
      {isOpen && replacement ? (
        <RepricePanel
          replacement={replacement}
          isSending={repricing.pending !== null}
          returnFocusTo={row}
          onCancel={() => setIsOpen(false)}
          onConfirm={confirm}
        />
      ) : (
        <>
          <PendingNotice summary={repricing.pending} />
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
              disabled={isLocked || repricing.pending !== null || !replacement}
              title={
                replacement ? undefined : "We could not read the touch, so there is no price to cross to."
              }
              onClick={open}
            >
              Reprice to fill
            </GlassButton>
          </div>
        </>
      )}
    </section>
  );
}

/**
 * The first three props go through to ConfirmPanel untouched.
 */
interface RepricePanelProps extends Pick<ConfirmPanelProps, "isSending" | "returnFocusTo" | "onCancel"> {
  replacement: OrderRequest;
  onConfirm: (replacement: OrderRequest) => void;
}

/** Follows the market until it is confirmed. */
function RepricePanel({ replacement: listed, onConfirm, ...panel }: RepricePanelProps) {
  // While the next one is awaited, the last stands: the host asks once more before it cancels anything.
  const { last: offer, error } = usePreview(listed, priceAtTouch, { isFrozen: panel.isSending });
  // Until the first offer arrives the listed draft fills the sentence; after that the price may
  // differ from the listed one.
  const { size, side, action, priceCents } = offer?.replacement ?? listed;
  // One blocker is enough to hold back the confirmation, so only the first is shown.
  const [blocker] = offer?.blockers ?? [];
  const cost = offer ? `${formatUsdGrouped(offer.costUsd)}.` : "…";
  return (
    <ConfirmPanel
      {...panel}
      isPaper={false}
      cancelLabel="Keep it resting"
      confirmLabel="Confirm reprice"
      sendingLabel="Working…"
      amountUsd={offer?.costUsd}
      // The engine would refuse one of unknown cost, and the resting order would be gone.
      canConfirm={!error && !blocker && !isMissing(offer?.costUsd)}
      onConfirm={() => offer && onConfirm({ ...offer.replacement, confirmUsd: offer.costUsd ?? 0 })}
    >
      {error ? (
        <NoticeBox tone="warn">Could not price the replacement, so nothing was cancelled. {error}</NoticeBox>
      ) : blocker ? (
        <BlockerNotices blockers={[blocker]} />
      ) : (
        <p>
          Cancel and re-send {size} {side.toUpperCase()} as a marketable {action} at{" "}
          {formatCentsExact(priceCents)} for {cost}
        </p>
      )}
    </ConfirmPanel>
  );
}

/** Working · Buy 10 YES @ 42¢ · 4 of 10 filled · best ask 45.5¢ — not a position until it fills */
function describeWorkingOrder(order: WorkingOrder): string {
  const { action, side, priceCents, bestTouchCents } = order;
  const size = order.size ?? missingMark;
  const price = formatCentsExact(priceCents);
  const name = action === "buy" ? "Buy" : "Sell";
  // A buy fills against the ask and a sell against the bid, so the touch named is the one this
  // order waits for.
  const touchName = action === "buy" ? "best ask" : "best bid";
  // An empty array spreads to nothing, so an unknown touch drops out together with its separator.
  const touch = isMissing(bestTouchCents) ? [] : [`${touchName} ${formatCentsExact(bestTouchCents)}`];
  const parts = [
    "Working",
    `${name} ${size} ${side.toUpperCase()} @ ${price}`,
    `${order.filledSize ?? 0} of ${size} filled`,
    ...touch,
  ];
  return `${parts.join(" · ")} — not a position until it fills`;
}
