/*
 * Lists the agent orders that wait for the user and lets each one be approved or rejected. The
 * orders come in as props, useStableOrder turns them into rows that may outlast their order, and
 * each row sends its decision through useDecision, which reports back so that the parent can
 * reload. One ref to the card ties the rest together: it is watched for visibility, takes the
 * focus when a decision is made, and is where the floating cue leads. While the card is in view
 * the announcing toasts are dismissed, and while it is out of view the cue can appear.
 */
import { ArrowRight, Hand } from "lucide-react";
import { type RefObject, useEffect, useRef, useState } from "react";
import { createPortal } from "react-dom";
import type { Maybe } from "#model/engine/maybe";
import type { AgentOrderRecord } from "#model/engine/mcp";
import { GlassButton } from "#ui/glass/GlassButton";
import { joinClasses } from "#ui/glass/joinClasses";
import { orderText, viaClientText } from "#ui/kit/agentTexts";
import { Card } from "#ui/kit/Card";
import { formatTime, formatUsd, isMissing } from "#ui/kit/formatters";
import { ignoreRepeats } from "#ui/kit/ignoreRepeats";
import { LoadingNote } from "#ui/kit/LoadingNote";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { Pill } from "#ui/kit/Pill";
import { Section } from "#ui/kit/Section";
import { shortId } from "#ui/kit/shortFormatters";
import { SpendingButton } from "#ui/kit/spending/SpendingButton";
import { useToast } from "#ui/kit/toasts/useToast";
import { useStableOrder } from "#ui/kit/useStableOrder";
import { APPROVAL_TOAST_TOPIC } from "#ui/shell/activity/agentOrderToast";
import { PracticeNote } from "#ui/shell/practice/PracticeNote";
import { useBackendRunning } from "#ui/shell/store/useBackendRunning";
import { useConfig, useIsPaper } from "#ui/shell/store/useConfig";
import { approvalKey, decisionSummaries, useDecision } from "./useApprovals";
import "./approvals.css";

export interface ApprovalsSectionProps {
  /**
   * WaitingCue takes the first entry as the oldest, so the order of the list matters.
   */
  orders: readonly AgentOrderRecord[];
  /**
   * No current answer and no error yet. There may be orders all the same, but they can't be
   * decided until this is false.
   */
  isLoading: boolean;
  /** Why the list could not be brought up to date. */
  error: string | null;
  /**
   * Has to bear repeated calls: useDecision calls it on success and also hands it to useInFlight.
   */
  onDecided: () => void;
}

/**
 * With an error and no orders, just the notice is shown, because an empty list then doesn't prove
 * that nothing waits. The cue needs a measured false, so it can't flash up before the first
 * measurement. It also stays away in Paper, where no order can be approved.
 */
export function ApprovalsSection({ orders, isLoading, error, onDecided }: ApprovalsSectionProps) {
  const isEngineRunning = useBackendRunning();
  const isPaper = useIsPaper();
  // Its tabIndex of -1 lets code focus it without making it a stop for the Tab key.
  const card = useRef<HTMLDivElement>(null);
  const isCardInView = useIsInView(card);
  // The rows fill the list, but the title's count and the choice of the empty card go by `orders`.
  // Once the last order has left `orders`, the empty card replaces the list, even if a row was
  // still being held.
  const { rows, isGone, pointerProps } = useStableOrder(orders, approvalKey);

  // The toasts that announce these orders would lie on their buttons.
  const toast = useToast();
  // Joined into a string so that the effect compares by value. A poll that brings the same orders
  // in a new array doesn't run it again, while a new order does.
  const listedKeys = orders.map(approvalKey).join();
  useEffect(() => {
    if (isCardInView && listedKeys) toast.dismiss(APPROVAL_TOAST_TOPIC);
  }, [isCardInView, listedKeys, toast]);

  return (
    <Section title="Waiting for you" description="Live agent orders that need your approval.">
      <div ref={card} tabIndex={-1} className="tavrek-approvals tavrek-stack">
        {orders.length === 0 ? (
          !error && (
            <Card>
              <NothingWaiting isLoading={isLoading} />
            </Card>
          )
        ) : (
          <Card className="tavrek-approvals-card tavrek-lit">
            <div className="tavrek-approvals-head">
              <h3>{waitingTitle(orders)}</h3>
              <p className="tavrek-hint">
                Approving re-checks the order against the market as it is now — price, caps and today's loss —
                before anything is sent. Unanswered orders expire after 10 minutes.
              </p>
              <PracticeNote />
            </div>
            <ul {...pointerProps}>
              {rows.map((order) => (
                <ApprovalRow
                  key={approvalKey(order)}
                  order={order}
                  canDecide={isEngineRunning && !isLoading && !isGone(order)}
                  isGone={isGone(order)}
                  onPress={() => card.current?.focus({ preventScroll: true })}
                  onDecided={onDecided}
                />
              ))}
            </ul>
          </Card>
        )}
        {error && <NoticeBox tone="warn">Orders may be waiting that are not shown here. {error}</NoticeBox>}
      </div>
      {isCardInView === false && isEngineRunning && !isPaper && orders.length > 0 && (
        <WaitingCue orders={orders} card={card} />
      )}
    </Section>
  );
}

/**
 * The cases are tried in order: a stopped engine comes before loading, since no answer can be
 * expected from it. Both hooks are called before the first return, as React requires the same
 * hooks on every render.
 */
function NothingWaiting({ isLoading }: { isLoading: boolean }) {
  const isApprovalOff = useConfig(({ mcpLiveApproval }) => mcpLiveApproval === false);
  if (!useBackendRunning()) {
    return (
      <p className="tavrek-approvals-none tavrek-hint">
        Nobody knows what waits for you while the trading engine is not running.
      </p>
    );
  }
  if (isLoading) return <LoadingNote />;
  return (
    <p className="tavrek-approvals-none tavrek-hint">
      <b className="tavrek-ink">Nothing waiting. </b>
      {isApprovalOff
        ? "Approvals are off: live agent orders are sent without asking you."
        : "When a live agent wants to place an order it lands here (and on your phone, if remote control is paired) until you approve or reject it. Unanswered orders expire after 10 minutes."}
    </p>
  );
}

/** Null until the browser has measured it. */
function useIsInView(element: RefObject<HTMLElement | null>): boolean | null {
  const [isInView, setIsInView] = useState<boolean | null>(null);
  // Attaching once is enough, because the section renders the watched element in all of its
  // states.
  useEffect(() => {
    if (!element.current) return;
    // One call may bring several entries for the same element, in the order they were recorded.
    // Just the last one tells where the element is now.
    const observer = new IntersectionObserver((entries) =>
      setIsInView(entries.at(-1)?.isIntersecting ?? null),
    );
    observer.observe(element.current);
    return () => observer.disconnect();
  }, [element]);
  return isInView;
}

function waitingTitle(orders: readonly AgentOrderRecord[]): string {
  return `Live orders waiting for you (${orders.length})`;
}

/**
 * An empty title falls back to the shortened condition id, so the row still says which market is
 * meant.
 */
function describeOrder(order: AgentOrderRecord): string {
  return `${orderText(order)} · ${order.title || shortId(order.conditionId)}`;
}

/** What a buy commits, or a sale at its limit brings. */
function readAmountUsd({ action, size, priceCents, committedUsd }: AgentOrderRecord): Maybe<number> {
  // Whatever isn't a sale shows the committed amount as the engine reports it.
  if (action !== "sell") return committedUsd;
  // The price is in cents, hence the division: 40 shares at 55 cents give 40 * 55 / 100 = 22
  // dollars. If either part is missing the amount is null, so that an unknown sum isn't shown as
  // zero.
  return isMissing(size) || isMissing(priceCents) ? null : (size * priceCents) / 100;
}

interface ApprovalRowProps {
  order: AgentOrderRecord;
  /** The engine runs, and has said since its start what waits. */
  canDecide: boolean;
  /** It has been decided, and its row only stays until the pointer does. */
  isGone: boolean;
  /** Takes the focus, which would go with the button once the order is decided. */
  onPress: () => void;
  onDecided: () => void;
}

function ApprovalRow({ order, canDecide, isGone, onPress, onDecided }: ApprovalRowProps) {
  // Paper blocks the approval but not the rejection, so an order left over from live trading can
  // still be cleared.
  const isPaper = useIsPaper();
  const { id, mode, title, conditionId, agentName, client, at } = order;
  const amountUsd = readAmountUsd(order);
  // `pending` is this order's own decision and `isAnyPending` covers those of all orders. Reject
  // waits for its own row alone, while Approve is disabled as long as any decision is on its way.
  const { pending, isAnyPending, decideApproval } = useDecision(order, onDecided);
  // The focus moves before the request starts, while the pressed button is still there and
  // enabled.
  const decide = (approve: boolean) => {
    onPress();
    void decideApproval(approve);
  };
  return (
    <li className={joinClasses("tavrek-approval", isGone && "tavrek-gone")}>
      <span className="tavrek-num tavrek-muted">#{id}</span>
      <Pill tone={mode === "live" ? "loss" : "warn"}>{mode === "live" ? "LIVE" : "PAPER"}</Pill>
      <div>
        <b title={title || conditionId}>{describeOrder(order)}</b>
        <p className="tavrek-hint">
          <span className="tavrek-num tavrek-ink">{formatUsd(amountUsd)}</span> ·{" "}
          {agentName || "deleted agent"}
          {viaClientText(client)} · {formatTime(at)}
        </p>
      </div>
      <GlassButton
        {...ignoreRepeats}
        isBusy={pending === decisionSummaries.reject}
        disabled={pending !== null || !canDecide}
        onClick={() => decide(false)}
      >
        Reject
      </GlassButton>
      <SpendingButton
        variant="danger"
        mustWait={!isPaper}
        amountUsd={amountUsd}
        isBusy={pending === decisionSummaries.approve}
        disabled={isAnyPending || isPaper || !canDecide}
        title={isPaper ? "The app is in Paper now, so this can only be rejected." : undefined}
        onClick={() => decide(true)}
      >
        Approve & send
      </SpendingButton>
    </li>
  );
}

/** Stands below the page while orders wait out of sight. It only leads to them: nothing is approved from here. */
function WaitingCue({
  orders,
  card,
}: {
  orders: readonly AgentOrderRecord[];
  card: RefObject<HTMLElement | null>;
}) {
  // An empty list leaves this undefined, and then nothing is rendered.
  const [oldest] = orders;
  // The portal needs the enclosing main element as its target. Reading the ref during render works
  // because the cue is shown only after the card has been measured, and so mounted.
  const page = card.current?.closest("main");
  if (!oldest || !page) return null;
  // The scroll comes first, and the focus is told not to scroll again, which could undo the
  // "nearest" position.
  const showCard = () => {
    card.current?.scrollIntoView({ block: "nearest" });
    card.current?.focus({ preventScroll: true });
  };
  return createPortal(
    <button type="button" className="tavrek-approvals-cue" onClick={showCard}>
      <Hand className="tavrek-icon" aria-hidden />
      <b>{waitingTitle(orders)}</b>
      <span>{describeOrder(oldest)}</span>
      <ArrowRight className="tavrek-icon" aria-hidden />
    </button>,
    page,
  );
}
