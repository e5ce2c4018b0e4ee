/*
 * Shows the most recent records of both recorders as two tables side by side, one for crypto
 * windows and one for whale signals. Each table is described by a list of columns whose cells turn
 * one record into text or an outcome label, and `CollectedTable` draws either kind, or a sentence
 * if there are no rows. Missing fields become the missing mark in the cells, so the rows are
 * passed on as they come.
 */
import type { CollectedSignal, CollectedWindow, CollectionStats } from "#model/engine/collectionStats";
import type { Maybe } from "#model/engine/maybe";
import { Card } from "#ui/kit/Card";
import { formatCents, formatNumber, isMissing, missingMark } from "#ui/kit/formatters";
import { RecordTable, type TableColumn } from "#ui/kit/records/RecordTable";
import { ScrollRegion } from "#ui/kit/ScrollRegion";
import { formatIsoMinute } from "./formatIsoMinute";

interface CollectedTableProps<Row> {
  title: string;
  /**
   * Shares its row type with `rows`, so columns for windows can't be paired with signals by
   * mistake.
   */
  columns: readonly TableColumn<Row>[];
  rows: readonly Row[];
  emptyText: string;
}

interface OutcomeProps {
  /**
   * While this is false `isWin` is not looked at, so a caller may pass false for an outcome that
   * is not yet known.
   */
  isResolved: boolean;
  isWin: boolean;
  winText: string;
  lossText: string;
}

const windowColumns: TableColumn<CollectedWindow>[] = [
  { header: "Asset", cell: ({ asset }) => asset ?? missingMark },
  { header: "Closes", title: "UTC", kind: "time", cell: ({ close_time }) => formatIsoMinute(close_time) },
  {
    header: "Favorite",
    // The price is added when there is one, so a window without it shows just the side and no
    // dangling @.
    cell: ({ favorite, favorite_price: price }) =>
      `${favorite ?? missingMark}${isMissing(price) ? "" : ` @ ${formatPrice(price)}`}`,
  },
  {
    header: "Result",
    // Winning here means that the price side UP won, not that a trade earned money.
    cell: ({ resolved, up_won }) => (
      <Outcome isResolved={resolved} isWin={Boolean(up_won)} winText="UP won" lossText="DOWN won" />
    ),
  },
];

const signalColumns: TableColumn<CollectedSignal>[] = [
  { header: "Category", kind: "grow", cell: ({ category }) => category ?? missingMark },
  { header: "Side", cell: ({ taker_side }) => taker_side ?? missingMark },
  { header: "Price", kind: "num", cell: ({ price }) => formatPrice(price) },
  {
    header: "Size",
    kind: "num",
    // The dollar sign is put on here and not by the formatter, so a missing size needs its own
    // branch to avoid a dollar sign before the mark.
    cell: ({ dollar_value: usd }) => (isMissing(usd) ? missingMark : `$${formatNumber(usd)}`),
  },
  {
    header: "Result",
    cell: ({ resolved, outcome_correct }) => (
      <Outcome isResolved={resolved} isWin={Boolean(outcome_correct)} winText="won" lossText="lost" />
    ),
  },
];

/** The latest entries of both recorders. */
export function CollectedTables({ stats }: { stats: CollectionStats }) {
  return (
    <div className="tavrek-halves">
      <CollectedTable
        title="Latest crypto windows"
        columns={windowColumns}
        rows={stats.c15.recent}
        emptyText="Nothing yet — leave the app open with collection on."
      />
      <CollectedTable
        title="Latest whale signals"
        columns={signalColumns}
        rows={stats.main.recent}
        emptyText="Nothing yet — signals record while the app is open."
      />
    </div>
  );
}

/**
 * Rows are keyed by position because the columns hold nothing unique: two signals can agree in
 * category, side, price and size.
 */
function CollectedTable<Row>({ title, columns, rows, emptyText }: CollectedTableProps<Row>) {
  return (
    <Card header={title}>
      {rows.length === 0 ? (
        <p className="tavrek-card-body tavrek-muted">{emptyText}</p>
      ) : (
        <ScrollRegion label="Collected data" className="backtest-collected">
          <RecordTable columns={columns} rows={rows} keyOf={(_, index) => index} />
        </ScrollRegion>
      )}
    </Card>
  );
}

/**
 * The open state has to be tested first, or a record without an outcome would read as lost.
 */
function Outcome({ isResolved, isWin, winText, lossText }: OutcomeProps) {
  if (!isResolved) return <span className="tavrek-missing">open</span>;
  return <span className={isWin ? "tavrek-win" : "tavrek-loss"}>{isWin ? winText : lossText}</span>;
}

/**
 * Prices are stored as fractions of a dollar, so 0.97 is passed on as 97 cents. The check comes
 * before the multiplication because null times 100 is 0 in JavaScript, which would show an unknown
 * price as free.
 */
function formatPrice(fraction: Maybe<number>): string {
  return isMissing(fraction) ? missingMark : formatCents(fraction * 100);
}
