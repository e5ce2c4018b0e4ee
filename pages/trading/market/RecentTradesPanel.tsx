import type { TapeTrade, TradeTape } from "#model/engine/terminalMarkets";
import { Card } from "#ui/kit/Card";
import { ValueCell } from "#ui/kit/figures/ValueCell";
import { formatCents1, formatContracts, formatTime, formatUsdCompact } from "#ui/kit/formatters";
import { LoadingNote } from "#ui/kit/LoadingNote";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { RecordTable, type TableColumn } from "#ui/kit/records/RecordTable";
import { figureColumn, sideColumn } from "#ui/kit/records/tradeColumns";
import "./marketPanels.css";

const columns: TableColumn<TapeTrade>[] = [
  { header: "Time", kind: "time", cell: ({ ts }) => formatTime(ts) },
  sideColumn,
  figureColumn("Price", ({ priceCents }) => priceCents, { fmt: formatCents1 }),
  figureColumn("Size", ({ size }) => size, { fmt: formatContracts }),
  figureColumn("Value", ({ notionalUsd }) => notionalUsd, { fmt: formatUsdCompact }),
  { header: "Taker", kind: "num", cell: ({ taker }) => taker || <ValueCell /> },
];

export interface RecentTradesPanelProps {
  tape: TradeTape | null;
  /** Why the last request failed. */
  problem?: string | null;
}

export function RecentTradesPanel({ tape, problem }: RecentTradesPanelProps) {
  return (
    <Card header="Recent trades">
      {tape?.trades.length ? (
        // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard can only scroll what has the focus
        <section className="tavrek-tape" aria-label="Recent trades" tabIndex={0}>
          {/* Trades have no ids, and equal ones may follow each other. */}
          <RecordTable columns={columns} rows={tape.trades} keyOf={(_, index) => index} />
        </section>
      ) : (
        <div className="tavrek-card-body">
          {tape ? <NoticeBox>{tape.note || "No trades."}</NoticeBox> : <LoadingNote problem={problem} />}
        </div>
      )}
    </Card>
  );
}
