/*
 * Lists fills in the order they are received, without sorting or trimming them. The columns work
 * out each cell from its own fill, and the component adds the card and the row keys.
 */
import type { PerpsFill } from "#model/engine/perps";
import { Card } from "#ui/kit/Card";
import { pnlToneClass } from "#ui/kit/figures/figureTones";
import { formatDateTime, formatPnlUsd, formatShortDateTime, formatUsd, isMissing } from "#ui/kit/formatters";
import { RecordTable, type TableColumn } from "#ui/kit/records/RecordTable";
import { formatPerpsPrice, formatSignedNumber, lossClass } from "../perpsFormatters";

const columns: readonly TableColumn<PerpsFill>[] = [
  {
    header: "Time",
    kind: "time",
    // Fills of a slow market span days.
    cell: ({ ts }) => <span title={formatDateTime(ts)}>{formatShortDateTime(ts)}</span>,
  },
  { header: "Market", kind: "grow", cell: ({ symbol }) => <span className="tavrek-ink">{symbol}</span> },
  {
    header: "Side",
    // The color marks direction, not profit: "long" reads as a buy, and any other value reads as a
    // sell. Takers are named, while a fill without that flag gets no extra word.
    cell: ({ side, taker }) => (
      <span className={side === "long" ? "tavrek-win" : "tavrek-loss"}>
        {side === "long" ? "buy" : "sell"}
        {taker ? " · taker" : ""}
      </span>
    ),
  },
  { header: "Price", kind: "num", cell: ({ price }) => formatPerpsPrice(price) },
  { header: "Notional", kind: "num", cell: ({ notional }) => formatUsd(notional) },
  { header: "Fee", kind: "num", cell: ({ fee }) => formatUsd(fee) },
  {
    header: "P&L",
    kind: "num",
    // A fill that opens a position realizes nothing.
    cell: ({ pnl }) => <span className={pnlToneClass(pnl || null)}>{formatPnlUsd(pnl || null)}</span>,
  },
  {
    header: "Markout 1m",
    kind: "num",
    // A maker fill is waiting for its minute; a taker fill never gets a markout.
    cell: ({ markoutBps, taker }) =>
      isMissing(markoutBps) && !taker ? (
        "…"
      ) : (
        <span className={lossClass(markoutBps)}>{formatSignedNumber(markoutBps)}</span>
      ),
  },
];

/**
 * Rows are keyed by tradeId. A fill without one falls back to its index, so its key shifts when
 * newer fills are put in front of it.
 */
export function PerpsRecentFills({ fills }: { fills?: readonly PerpsFill[] | null }) {
  // Null, undefined and an empty list all end here, so no card heading stands above an empty
  // table.
  if (!fills?.length) return null;
  return (
    <Card header="Recent fills">
      <RecordTable columns={columns} rows={fills} keyOf={({ tradeId }, index) => tradeId ?? index} />
    </Card>
  );
}
