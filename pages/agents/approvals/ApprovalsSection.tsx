import { ArrowRight, Hand } from "lucide-react";
import { type RefObject, useEffect, useRef, useState } from "react";
import { createPortal } from "react-dom";
import { isAccountLive } from "#model/agents/goLive/tradingModes";
import type { AppConfig } from "#model/config/appConfig";
import type { AgentOrderRecord } from "#model/engine/mcp";
import { GlassButton } from "#ui/glass/GlassButton";
import { joinClasses } from "#ui/glass/joinClasses";
import { orderText } from "#ui/kit/agentTexts";
import { Card } from "#ui/kit/Card";
import { formatTime, formatUsd } from "#ui/kit/formatters";
import { Pill } from "#ui/kit/Pill";
import { Section } from "#ui/kit/Section";
import { shortId } from "#ui/kit/shortFormatters";
import { ignoreRepeats } from "#ui/kit/spending/ignoreRepeats";
import { useStableOrder } from "#ui/kit/useStableOrder";
import { PracticeNote } from "#ui/shell/practice/PracticeNote";
import { approvalKey, useDecision } from "./useApprovals";
import "./approvals.css";

export interface ApprovalsSectionProps {
  orders: readonly AgentOrderRecord[];
  config: AppConfig;
  onDecided: () => void;
}

export function ApprovalsSection({ orders, config, onDecided }: ApprovalsSectionProps) {
  const card = useRef<HTMLDivElement>(null);
  const { rows, isGone, pointerProps } = useStableOrder(orders, approvalKey);
  return (
    <Section title="Waiting for you" description="Live agent orders that need your approval.">
      <div ref={card} tabIndex={-1} className="tavrek-approvals" {...pointerProps}>
        {rows.length === 0 ? (
          <Card>
            <p className="tavrek-approvals-none tavrek-hint">
              <b className="tavrek-ink">Nothing waiting. </b>
              {config.mcpLiveApproval === false
                ? "Approvals are off: live agent orders are sent without asking you."
                : "When a live agent wants to place an order it lands here (and on your phone, if remote control is paired) until you approve or reject it. Unanswered orders expire after 10 minutes."}
            </p>
          </Card>
        ) : (
          <Card className="tavrek-lit tavrek-approvals-card">
            <div className="tavrek-approvals-head">
              <h3>{waitingTitle(orders)}</h3>
              <p className="tavrek-hint">
                Approving re-checks the order against the market as it is now — price, caps and today's loss —
                before anything is sent. Unanswered orders expire after 10 minutes.
              </p>
              <PracticeNote />
            </div>
            <ul>
              {rows.map((order) => (
                <ApprovalRow
                  key={approvalKey(order)}
                  order={order}
                  isGone={isGone(order)}
                  isAppLive={isAccountLive(config)}
                  onDecided={onDecided}
                />
              ))}
            </ul>
          </Card>
        )}
      </div>
      <WaitingCue orders={orders} card={card} />
    </Section>
  );
}

function waitingTitle(orders: readonly AgentOrderRecord[]): string {
  return `Live orders waiting for you (${orders.length})`;
}

function describeOrder(order: AgentOrderRecord): string {
  return `${orderText(order)} · ${order.title || shortId(order.conditionId)}`;
}

interface ApprovalRowProps {
  order: AgentOrderRecord;
  /** Decided or expired, and only shown because the pointer is over the list. */
  isGone: boolean;
  isAppLive: boolean;
  onDecided: () => void;
}

function ApprovalRow({ order, isGone, isAppLive, onDecided }: ApprovalRowProps) {
  const { id, mode, title, conditionId, committedUsd, agentName, client, at } = order;
  const { isPending, isAnyPending, decideApproval } = useDecision(order, onDecided);
  return (
    <li className={joinClasses("tavrek-approval", isGone && "is-gone")}>
      <span className="tavrek-num tavrek-muted">#{id}</span>
      <Pill tone={mode === "live" ? "loss" : "warn"}>{mode === "live" ? "LIVE" : "PAPER"}</Pill>
      <div>
        <b title={title || conditionId}>{describeOrder(order)}</b>
        <p className="tavrek-hint">
          <span className="tavrek-num tavrek-ink">{formatUsd(committedUsd)}</span> ·{" "}
          {agentName || "deleted agent"}
          {client && ` via ${client}`} · {formatTime(at)}
        </p>
      </div>
      <GlassButton {...ignoreRepeats} disabled={isGone || isPending} onClick={() => decideApproval(false)}>
        Reject
      </GlassButton>
      <GlassButton
        {...ignoreRepeats}
        variant="danger"
        disabled={isGone || isAnyPending || !isAppLive}
        title={isAppLive ? undefined : "The app is in Paper now, so this can only be rejected."}
        onClick={() => decideApproval(true)}
      >
        Approve & send
      </GlassButton>
    </li>
  );
}

/** Floats over the page while orders wait out of sight. It only leads to them: nothing is approved from here. */
function WaitingCue({
  orders,
  card,
}: {
  orders: readonly AgentOrderRecord[];
  card: RefObject<HTMLElement | null>;
}) {
  const [isCardInView, setIsCardInView] = useState(true);
  useEffect(() => {
    if (!card.current) return;
    const observer = new IntersectionObserver(
      (entries) => setIsCardInView(entries.at(-1)?.isIntersecting ?? true),
      {
        rootMargin: "0px 0px -160px",
      },
    );
    observer.observe(card.current);
    return () => observer.disconnect();
  }, [card]);

  const [oldest] = orders;
  const page = card.current?.closest("main");
  if (!oldest || isCardInView || !page) return null;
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
