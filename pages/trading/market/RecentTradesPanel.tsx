/*
 * Renders a market's trade tape as a scrolling table, or a message in its place. A null tape shows
 * the loading note together with any problem. A tape without trades shows its own note, or "No
 * trades." when it has none.
 */
import type { TapeTrade, TradeTape } from "#model/engine/terminalMarkets";
import { Card } from "#ui/kit/Card";
import { ValueCell } from "#ui/kit/figures/ValueCell";
import { formatCents1, formatContracts, formatTime, formatUsdCompact } from "#ui/kit/formatters";
import { LoadingNote } from "#ui/kit/LoadingNote";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { RecordTable, type TableColumn } from "#ui/kit/records/RecordTable";
import { figureColumn, sideColumn } from "#ui/kit/records/tradeColumns";
import { ScrollRegion } from "#ui/kit/ScrollRegion";
import "./marketPanels.css";

/**
 * Defined once outside the component, so each render passes the same array. A trade with an empty
 * taker gets a ValueCell without a value.
 */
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

/**
 * The problem is displayed only while the tape is null; a caller that keeps its old tape after a
 * failed request keeps the trades on screen.
 */
export function RecentTradesPanel({ tape, problem }: RecentTradesPanelProps) {
  return (
    <Card header="Recent trades">
      {tape?.trades.length ? (
        <ScrollRegion label="Recent trades" className="tavrek-tape">
          {/* Trades have no ids, and equal ones may follow each other. */}
          <RecordTable columns={columns} rows={tape.trades} keyOf={(_, index) => index} />
        </ScrollRegion>
      ) : (
        <div className="tavrek-card-body">
          {tape ? <NoticeBox>{tape.note || "No trades."}</NoticeBox> : <LoadingNote problem={problem} />}
        </div>
      )}
    </Card>
  );
}
