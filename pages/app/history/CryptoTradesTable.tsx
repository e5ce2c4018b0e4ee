/*
 * Shows settled 15-minute crypto trades as a table under a line of totals, or an explanation when
 * there are none. The rows come from the caller, and totals and table are both made from that same
 * list, so the totals cover just the trades passed in.
 */
import type { CryptoTradeRecord } from "#model/engine/crypto";
import { EmptyState } from "#ui/kit/EmptyState";
import { formatCents, formatContracts, formatDateTime } from "#ui/kit/formatters";
import type { TableColumn } from "#ui/kit/records/RecordTable";
import { figureColumn } from "#ui/kit/records/tradeColumns";
import { exitReasonLabels } from "../../automation/crypto/markets/exitReasonLabels";
import { LedgerTable } from "../ledger/LedgerTable";
import { PnlAmount } from "../ledger/ledgerColumns";
import { summarizeCryptoTrades } from "./settledTrades";

/**
 * An empty strategy is shown as "directional", so the column is never blank.
 */
const cryptoColumns: TableColumn<CryptoTradeRecord>[] = [
  {
    header: "When",
    kind: "time",
    // A trade without a resolution time shows when it was created instead.
    cell: ({ resolvedAt, createdAt }) => formatDateTime(resolvedAt ?? createdAt),
  },
  { header: "Asset", minWidthPx: 70, cell: ({ asset }) => <b>{asset}</b> },
  { header: "Side", minWidthPx: 60, cell: ({ side }) => side },
  { header: "Strategy", minWidthPx: 120, cell: ({ strategy }) => strategy || "directional" },
  figureColumn("Size", ({ filledContracts }) => filledContracts, { fmt: formatContracts }),
  figureColumn("Entry", ({ avgEntryCents }) => avgEntryCents, { fmt: formatCents }),
  { header: "Exit", minWidthPx: 120, cell: ExitText },
  { header: "P&L", kind: "num", minWidthPx: 80, cell: ({ pnlUsd }) => <PnlAmount usd={pnlUsd} /> },
];

/**
 * Serves directly as a column's cell, so its parameter is the whole row.
 */
function ExitText({ exitReason, status }: CryptoTradeRecord) {
  // A null or empty reason skips the lookup; a reason without a label gives undefined.
  const exit = exitReason && exitReasonLabels.get(exitReason);
  // A known reason shows its label, an unknown one its raw text, and none at all the trade's
  // status.
  return exit ? <span title={exit.tooltip}>{exit.label}</span> : exitReason || status;
}

export function CryptoTradesTable({ rows }: { rows: readonly CryptoTradeRecord[] }) {
  if (rows.length === 0) {
    return (
      <EmptyState
        title="No resolved 15m trades yet"
        description="Settled 15-minute crypto trades appear here, with the strategy that opened each one."
      />
    );
  }
  const { wins, losses, pnlUsd } = summarizeCryptoTrades(rows);
  const totals = (
    <p className="tavrek-crypto-totals tavrek-num">
      <span>{rows.length} trades</span>
      <span>
        {wins}W / {losses}L
      </span>
      <span>
        P&L <PnlAmount usd={pnlUsd} />
      </span>
    </p>
  );
  return <LedgerTable header={totals} columns={cryptoColumns} rows={rows} keyOf={({ id }) => id} />;
}
