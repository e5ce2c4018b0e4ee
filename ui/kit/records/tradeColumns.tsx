/*
 * Builds the table cells and columns that show a trade's side, action and figures. The text
 * components choose a win or loss class from their props, and numbers go through ValueCell, which
 * gets the formatter. The columns define no sortBy, so useTableSort leaves the rows in their own
 * order for them.
 */
import type { Maybe } from "#model/engine/maybe";
import type { ContractSide } from "#model/engine/terminalMarkets";
import type { OrderAction } from "#model/engine/terminalOrders";
import { pnlToneClass } from "../figures/figureTones";
import { ValueCell, type ValueCellProps } from "../figures/ValueCell";
import { formatUsdSigned } from "../formatters";
import type { TableColumn } from "./RecordTable";

interface Sided {
  side: ContractSide;
  /** The outcome's own word. */
  sideLabel?: string | null;
}

interface Traded extends Sided {
  action: OrderAction;
}

type FigureOptions = Pick<ValueCellProps, "fmt"> & Pick<TableColumn<unknown>, "title" | "isWideOnly">;

/**
 * An empty label counts as none: the side is then shown in capitals and the tooltip is left out.
 */
export function SideText({ side, sideLabel }: Sided) {
  const outcome = side === "yes" ? 1 : 2;
  return (
    <span
      className={side === "yes" ? "tavrek-win" : "tavrek-loss"}
      title={sideLabel ? `Outcome ${outcome} of 2 on this market` : undefined}
    >
      {sideLabel || side.toUpperCase()}
    </span>
  );
}

/**
 * The colour follows the action and not the side, so "buy NO" gets the win class and "sell YES"
 * the loss class.
 */
export function ActionText({ action, side }: Traded) {
  return (
    <span className={action === "buy" ? "tavrek-win" : "tavrek-loss"}>
      {action} {side.toUpperCase()}
    </span>
  );
}

/**
 * The table calls cell as a plain function with the row, which serves as the props here. A hook in
 * SideText would therefore run as part of the table.
 */
export const sideColumn: TableColumn<Sided> = { header: "Side", cell: SideText };

export function figureColumn<Row>(
  header: string,
  read: (row: Row) => Maybe<number> | undefined,
  { fmt, ...column }: FigureOptions,
): TableColumn<Row> {
  // The kind comes after the spread, so the options can't override it; fmt is taken out beforehand
  // because it belongs to the cell.
  return { header, ...column, kind: "num", cell: (row) => <ValueCell v={read(row)} fmt={fmt} /> };
}

export function PnlText({ value, title }: { value: Maybe<number>; title?: string }) {
  return (
    <span className={pnlToneClass(value)} title={title}>
      <ValueCell v={value} fmt={formatUsdSigned} />
    </span>
  );
}
