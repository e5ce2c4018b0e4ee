/*
 * Shows the orders agents attempted and, in a second card, their other actions. The panel picks a
 * placeholder, an empty state or the order table, and puts an error above whichever it is. A live
 * order with an unknown outcome gets a button that runs onSettle with its id, and the table's
 * shared busy state allows one such check at a time. The table doesn't alter an order after a
 * check; a new outcome has to arrive through the props.
 */
import { memo } from "react";
import type { AgentActivityLog, AgentAuditEntry, AgentOrderRecord } from "#model/engine/mcp";
import { GlassButton } from "#ui/glass/GlassButton";
import { orderText, viaClientText } from "#ui/kit/agentTexts";
import { Card } from "#ui/kit/Card";
import { EmptyState } from "#ui/kit/EmptyState";
import { missingMark } from "#ui/kit/formatters";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { Pill, type PillTone } from "#ui/kit/Pill";
import { RecordTable, type TableColumn } from "#ui/kit/records/RecordTable";
import { ScrollRegion } from "#ui/kit/ScrollRegion";
import { Section } from "#ui/kit/Section";
import { useAction } from "#ui/kit/useAction";
import { useBackendRunning } from "#ui/shell/store/useBackendRunning";
import type { EngineData } from "#ui/shell/store/useEngineData";
import { AbsentRecord } from "./AbsentRecord";
import { MarketCell, TimeCell } from "./cells";
import "./records.css";

export interface AgentActivityPanelProps
  extends Pick<EngineData<AgentActivityLog>, "last" | "error" | "loading"> {
  /**
   * Independent of last, so these entries are shown even while the orders are absent.
   */
  audit: readonly AgentAuditEntry[];
  /** Resolves when the request has ended, however it went. */
  onSettle: (orderId: number) => Promise<void>;
}

interface OrderTableProps extends Pick<AgentActivityPanelProps, "onSettle"> {
  orders: readonly AgentOrderRecord[];
}

const SETTLE_TOOLTIP =
  "Ask Polymarket what happened to this order and book it. Until then it counts against the agent's daily spend and position slots.";

/**
 * Partial, because outcomes other than these two are possible; AuditCard gives those the "warn"
 * tone.
 */
const auditTones: Partial<Record<string, PillTone>> = { accepted: "win", refused: "loss" };

/**
 * These columns depend on nothing but the order, so they are built once. The Result column needs
 * the busy state and onSettle and is therefore made inside OrderTable.
 */
const orderColumns: TableColumn<AgentOrderRecord>[] = [
  { header: "When", kind: "time", cell: ({ at }) => <TimeCell at={at} /> },
  {
    header: "Mode",
    // Only "live" is highlighted; a missing mode shows the missing mark without a highlight.
    cell: ({ mode }) => (
      <span className={mode === "live" ? "tavrek-loss" : undefined}>{mode ?? missingMark}</span>
    ),
  },
  { header: "Order", cell: (order) => <OrderSummary order={order} /> },
];

/**
 * Without a last log it shows AbsentRecord, which tells loading from unavailable. A log whose
 * orders are missing or empty gets the empty state. An error doesn't hide orders that are already
 * there.
 */
export function AgentActivityPanel({ last, error, loading, audit, onSettle }: AgentActivityPanelProps) {
  return (
    <Section
      title="Agent activity"
      description="Every order an agent attempted — refused ones too, with the reason — and every other action it took."
    >
      <div className="tavrek-stack">
        <NoticeBox tone="warn">{error}</NoticeBox>
        {!last ? (
          <AbsentRecord isLoading={loading} />
        ) : last.orders?.length ? (
          <OrderTable orders={last.orders} onSettle={onSettle} />
        ) : (
          <EmptyState
            title="No agent orders yet"
            description="Orders an agent places or attempts show up here, with the reason for every refusal."
          />
        )}
        {audit.length > 0 && <AuditCard audit={audit} />}
      </div>
    </Section>
  );
}

/**
 * memo skips rendering as long as orders and onSettle are the same references, so a caller that
 * passes a new onSettle function each time loses that benefit.
 */
const OrderTable = memo(function OrderTable({ orders, onSettle }: OrderTableProps) {
  const isEngineRunning = useBackendRunning();
  // The key is the order id. isBusy disables the buttons of all rows, while busyKey picks the one
  // row that reads "Checking…". The action lasts as long as the promise from onSettle, so that
  // promise must settle for the buttons to be released.
  const { run, isBusy, busyKey } = useAction<number>();
  // Rebuilt on each render, since its cells read the current busy state and whether the engine is
  // running.
  const resultColumn: TableColumn<AgentOrderRecord> = {
    header: "Result",
    cell: (order) => (
      <div className="tavrek-order-result">
        <OrderResult order={order} />
        {canSettle(order) && (
          <GlassButton
            isSmall
            title={SETTLE_TOOLTIP}
            disabled={isBusy || !isEngineRunning}
            isBusy={busyKey === order.id}
            onClick={() => run(() => onSettle(order.id), { key: order.id })}
          >
            {busyKey === order.id ? "Checking…" : "Check with Polymarket"}
          </GlassButton>
        )}
      </div>
    ),
  };
  return (
    <Card>
      <ScrollRegion label="Agent orders" className="tavrek-records-scroll is-whole-card">
        <RecordTable
          className="tavrek-agent-orders"
          columns={[...orderColumns, resultColumn]}
          rows={orders}
          keyOf={({ id }, index) => id ?? index}
          isWarned={canSettle}
        />
      </ScrollRegion>
    </Card>
  );
});

/**
 * Kept apart from the order table and memoized, so a change in the orders alone doesn't render
 * this list again. Empty or missing texts are replaced by the missing mark.
 */
const AuditCard = memo(function AuditCard({ audit }: Pick<AgentActivityPanelProps, "audit">) {
  return (
    <Card header="Other agent actions">
      <ScrollRegion label="Other agent actions" className="tavrek-records-scroll">
        <ul className="tavrek-rows tavrek-agent-audit">
          {audit.map(({ at, client, tool, detail, outcome }, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: entries have no id, and a row holds no state
            <li key={index}>
              <span className="tavrek-num">
                <TimeCell at={at} />
              </span>
              <span>{client || missingMark}</span>
              <span className="tavrek-num tavrek-ink">{tool || missingMark}</span>
              <span className="is-grow" title={detail ?? undefined}>
                {detail || missingMark}
              </span>
              <Pill tone={auditTones[outcome] ?? "warn"}>{outcome || missingMark}</Pill>
            </li>
          ))}
        </ul>
      </ScrollRegion>
    </Card>
  );
});

/**
 * The author line falls back in two steps: an agentId without a name reads "deleted agent", and an
 * order with neither reads "agent". The client is appended after it.
 */
function OrderSummary({ order }: { order: AgentOrderRecord }) {
  const { title, conditionId, agentId, agentName, client } = order;
  return (
    <div className="tavrek-order-summary">
      <p className="tavrek-num tavrek-ink">{orderText(order)}</p>
      <p>
        <MarketCell title={title} conditionId={conditionId} />
      </p>
      <p className="tavrek-hint">
        {agentName || (agentId ? "deleted agent" : "agent")}
        {viaClientText(client)}
      </p>
    </div>
  );
}

/**
 * Joins the status tag and the message, leaving out whichever is empty. "pending" with "Noted."
 * gives "[PENDING] Noted.", while an approved order or one without a status shows its message
 * alone. If both are empty, the missing mark appears.
 */
function OrderResult({ order }: { order: AgentOrderRecord }) {
  const { status, message } = order;
  const tag = status && status !== "approved" ? `[${status.toUpperCase()}]` : "";
  return <p className={resultToneClass(order)}>{[tag, message].filter(Boolean).join(" ") || missingMark}</p>;
}

function resultToneClass({ ok, status }: AgentOrderRecord): string {
  // Tested before ok: a pending order with ok false would otherwise look like a refused one.
  if (status === "pending") return "tavrek-accent";
  return ok ? "tavrek-win" : "tavrek-warn";
}

/**
 * Decides both which rows get the button and which are marked as warned, so the two stay in step.
 * A paper order is excluded even when its status is "unknown".
 */
function canSettle({ mode, status }: AgentOrderRecord): boolean {
  return mode === "live" && status === "unknown";
}
