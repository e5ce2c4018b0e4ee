/*
 * Shows how figures look in tiles, in a sortable table and in small stats. The table is the part
 * with moving data: fixed orders and column definitions go through the sort hook, and its result
 * is spread into the table, which gets its rows that way. The tiles and small stats hold fixed
 * values, some of them already formatted text. Missing values are part of the samples, as null in
 * the orders and as a cell without a value in a tile.
 */
import { Card } from "#ui/kit/Card";
import { signToneClass } from "#ui/kit/figures/figureTones";
import { MiniStat } from "#ui/kit/figures/MiniStat";
import { ShareableStatTile, StatTile } from "#ui/kit/figures/StatTile";
import { ValueCell } from "#ui/kit/figures/ValueCell";
import { formatUsd, formatUsdGrouped, formatUsdSigned } from "#ui/kit/formatters";
import { MarketLink } from "#ui/kit/market/MarketLink";
import { MarketName } from "#ui/kit/market/MarketName";
import { Pill } from "#ui/kit/Pill";
import { orderStatusClasses } from "#ui/kit/records/orderStatusClasses";
import { RecordTable, type TableColumn } from "#ui/kit/records/RecordTable";
import { useTableSort } from "#ui/kit/records/useTableSort";
import { Sample } from "./Sample";

/**
 * The ticker is also the row key, so it must be unique. The canceled and the failed order have
 * null for cost and result, which is not the same as zero: it takes the cells and the sorting
 * through their missing case.
 */
const orders = [
  { ticker: "Will the Fed cut rates in December?", status: "filled", costUsd: 74.4, pnlUsd: 5.84 },
  {
    ticker: "Bitcoin Up or Down - December 27, 10:45PM-11:00PM ET",
    status: "partial",
    costUsd: 8184,
    pnlUsd: -20.12,
  },
  { ticker: "Will a named storm reach Florida?", status: "canceled", costUsd: null, pnlUsd: null },
  { ticker: "US inflation above 3.0% in September?", status: "error", costUsd: null, pnlUsd: null },
];

/**
 * The row type is taken from the orders, so renaming a field there turns its uses here into type
 * errors. A column draws with cell and is ordered by sortBy; Status has no sortBy and so gives the
 * sort nothing to go by.
 */
const columns: TableColumn<(typeof orders)[number]>[] = [
  {
    header: "Market",
    kind: "grow",
    cell: ({ ticker }) => <MarketName name={ticker} />,
    // The plain name, since the cell is an element and can't be compared.
    sortBy: ({ ticker }) => ticker,
    ascendsFirst: true,
  },
  { header: "Status", cell: ({ status }) => <Pill tone={orderStatusClasses[status]}>{status}</Pill> },
  {
    header: "Cost",
    kind: "num",
    // The raw value and its formatter go in apart, so the cell itself meets the null instead of a
    // text made from it.
    cell: ({ costUsd }) => <ValueCell v={costUsd} fmt={formatUsdGrouped} />,
    // Sorting goes by the number, not by the text shown: 74.4 comes below 8184, although as text
    // "7" comes before "8" only by luck and "9" would come after it.
    sortBy: ({ costUsd }) => costUsd,
  },
  {
    header: "P&L",
    kind: "num",
    // The tone depends on the sign, so 5.84 and -20.12 get their class from the value and not from
    // the order's status.
    cell: ({ pnlUsd }) => <ValueCell v={pnlUsd} fmt={formatUsdSigned} className={signToneClass(pnlUsd)} />,
    // Two of the four rows hand a null to the sort hook, which therefore has to place them.
    sortBy: ({ pnlUsd }) => pnlUsd,
  },
];

export function FigureSamples() {
  // The initial column is named by its header text, so renaming that header means changing it here
  // as well. The result is spread last into the table and would win over a prop of the same name
  // before it.
  const sorted = useTableSort(columns, orders, { initial: "P&L" });
  return (
    <>
      <Sample title="Tiles">
        <div className="tavrek-thirds">
          <StatTile label="Cash" value={formatUsd(1204.21)} hint="no accent" />
          <ShareableStatTile
            label="Session P&L"
            value="+$38.12"
            hint="good, shared"
            accent="good"
            shareText="+$38.12"
          />
          <StatTile label="Unrealised" value="-$12,480.07" hint="bad" accent="bad" />
          <StatTile label="Paper cash" value="$984.5" hint="warn" accent="warn" />
          <StatTile label="Balance" value={<ValueCell title="The engine is stopped" />} hint="missing" />
          <StatTile label="Volume" value="$128,491,204.5" hint="twelve characters and more" />
        </div>
      </Sample>
      <Sample title="Table">
        <Card header="Orders" footer="Only the result column is colored.">
          <RecordTable
            columns={columns}
            keyOf={({ ticker }) => ticker}
            detail={({ ticker, status }) =>
              `The order on “${ticker}” is ${status}. An open row may hold anything.`
            }
            {...sorted}
          />
        </Card>
      </Sample>
      <Sample title="Small figures">
        <div className="tavrek-ministats">
          <MiniStat label="Whales seen" value="1284" />
          <MiniStat label="Last scan" value="12s ago" />
        </div>
        <div className="kit-row">
          <MarketLink ticker="FEDCUT-25DEC" />
          <MarketLink ticker="FEDCUT-25DEC" label="Fed cut" />
          <MarketLink label="No market" />
        </div>
      </Sample>
    </>
  );
}
