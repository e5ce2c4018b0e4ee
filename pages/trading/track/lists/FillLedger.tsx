/*
 * Lists the fills of the wallet as a table, or explains an empty ledger. The rows come from the
 * last reading as they are, without sorting or filtering, and a click on a market is passed up
 * through onOpen.
 */
import type { LedgerFill } from "#model/engine/terminalPortfolio";
import { formatCents1, formatContracts, formatDateTime, formatUsdGrouped } from "#ui/kit/formatters";
import { RecordTable, type TableColumn } from "#ui/kit/records/RecordTable";
import { ActionText, figureColumn } from "#ui/kit/records/tradeColumns";
import { EmptyList } from "#ui/shell/records/EmptyList";
import { MarketTitle } from "../MarketTitle";
import type { Reading } from "../useTrackData";

export interface FillLedgerProps {
  fills: Reading<LedgerFill[]>;
  onOpen: (conditionId: string) => void;
}

export function FillLedger({ fills, onOpen }: FillLedgerProps) {
  // Null and an empty list both end here, and isLoaded tells them apart: null has not been read
  // yet, an empty list was read and holds nothing. Once there are rows, they stay on show even if
  // a later reading carries an error.
  if (!fills.last?.length) {
    return (
      <EmptyList
        isLoaded={fills.last !== null}
        error={fills.error}
        title="No fills recorded"
        description="This ledger is written from Polymarket's own trade history, not from what we requested. Press Reconcile fills to pull it."
      />
    );
  }
  const columns: TableColumn<LedgerFill>[] = [
    { header: "When", kind: "time", cell: ({ ts }) => formatDateTime(ts) },
    {
      header: "Market",
      kind: "grow",
      // The first 16 characters of the condition id serve as the label for a fill without a title.
      cell: (fill) => <MarketTitle market={fill} untitled={fill.conditionId.slice(0, 16)} onOpen={onOpen} />,
    },
    { header: "Action", cell: ActionText },
    figureColumn("Size", ({ size }) => size, { fmt: formatContracts }),
    figureColumn("Price", ({ priceCents }) => priceCents, { fmt: formatCents1 }),
    figureColumn("Cost", ({ costUsd }) => costUsd, { fmt: formatUsdGrouped }),
    figureColumn("Fee", ({ feeUsd }) => feeUsd, { fmt: formatUsdGrouped }),
  ];
  return (
    <>
      <p className="tavrek-tabnote tavrek-hint">
        Every row came from the venue’s own ledger: every fill on your wallet, by hand or by an engine. A fee
        that can’t be determined reads “—”, not $0.
      </p>
      <RecordTable columns={columns} rows={fills.last} keyOf={({ id }) => id} />
    </>
  );
}
