/*
 * Shows the log of orders, failed ones included, with what was asked for beside what was filled.
 * OrderLog picks between the empty state and the table, listColumns defines the cells, and
 * explainStatus supplies the text behind each status pill.
 */
import type { OrderLogEntry } from "#model/engine/terminalPortfolio";
import {
  formatCents1,
  formatCentsExact,
  formatContracts,
  formatDateTime,
  isMissing,
} from "#ui/kit/formatters";
import { Pill, type PillTone } from "#ui/kit/Pill";
import { RecordTable, type TableColumn } from "#ui/kit/records/RecordTable";
import { ActionText } from "#ui/kit/records/tradeColumns";
import { EmptyList } from "#ui/shell/records/EmptyList";
import { MarketTitle } from "../MarketTitle";
import type { Reading } from "../useTrackData";

export interface OrderLogProps {
  entries: Reading<OrderLogEntry[]>;
  onOpen: (conditionId: string) => void;
}

/**
 * Partial on purpose: a status not named here gets an undefined tone, which leaves the look to the
 * pill.
 */
const statusTones: Partial<Record<OrderLogEntry["status"], PillTone>> = {
  filled: "win",
  error: "loss",
  rejected: "loss",
  unmatched: "warn",
};

export function OrderLog({ entries, onOpen }: OrderLogProps) {
  // A null reading counts as not loaded and an empty list as loaded, so the empty state can tell
  // waiting from having no orders.
  if (!entries.last?.length) {
    return (
      <EmptyList
        isLoaded={entries.last !== null}
        error={entries.error}
        title="No manual orders yet"
        description="Orders you place from a market ticket are logged here — including the ones that failed."
      />
    );
  }
  // Rows are keyed by localId, the log's own id for an entry.
  return (
    <>
      <p className="tavrek-tabnote tavrek-hint">
        Failed attempts stay here. The exchange has no client-side idempotency key, so an order that errored
        after the venue accepted it is the row that explains a position you don’t remember opening.
      </p>
      <RecordTable columns={listColumns(onOpen)} rows={entries.last} keyOf={({ localId }) => localId} />
    </>
  );
}

function listColumns(onOpen: OrderLogProps["onOpen"]): TableColumn<OrderLogEntry>[] {
  return [
    { header: "When", kind: "time", cell: ({ createdAt }) => formatDateTime(createdAt) },
    {
      header: "Market",
      kind: "grow",
      cell: (entry) => (
        <MarketTitle market={entry} untitled={entry.conditionId.slice(0, 16)} onOpen={onOpen} />
      ),
    },
    {
      header: "Order",
      // A standingId marks an order placed by a standing instruction. Such a row gets the suffix
      // and gives up its order type when space is short; other rows keep the type at any width.
      cell: ({ action, side, orderType, standingId }) => (
        <>
          <ActionText action={action} side={side} />
          {/* In a small window, that nobody clicked says more than the type. */}
          <span className={standingId ? "is-wide-only" : undefined}> · {orderType}</span>
          {standingId && <span className="tavrek-muted"> (standing)</span>}
        </>
      ),
    },
    {
      header: "Requested",
      kind: "num",
      cell: ({ requestedSize, requestedPriceCents }) =>
        `${formatContracts(requestedSize)} @ ${formatCentsExact(requestedPriceCents)}`,
    },
    {
      header: "Filled",
      kind: "num",
      // The average price is added only when known, so an order without fills shows its size
      // alone, with no dangling @ sign.
      cell: ({ filledSize, avgFillPriceCents }) =>
        `${formatContracts(filledSize)}${isMissing(avgFillPriceCents) ? "" : ` @ ${formatCents1(avgFillPriceCents)}`}`,
    },
    {
      header: "Status",
      // The pill prints the raw status, and the reason goes into its title, so the table stays
      // narrow.
      cell: (entry) => (
        <Pill tone={statusTones[entry.status]} title={explainStatus(entry)}>
          {entry.status}
        </Pill>
      ),
    },
  ];
}

/** Why an order ended as it did, where there is something to say. */
export function explainStatus({
  status,
  error,
}: Pick<OrderLogEntry, "status" | "error">): string | undefined {
  // Outside a rejection only the error itself is worth telling. The || turns an empty message into
  // undefined, so no blank title is set.
  if (status !== "rejected") return error || undefined;
  // The reason is optional: an error of "min size" ends the sentence with " (min size)", and
  // without one the sentence stands alone.
  const reason = error ? ` (${error})` : "";
  return `Polymarket refused this order — nothing was placed and nothing filled.${reason}`;
}
