/*
 * Gives tables of trades their cells: a coloured side or action, and figures that go through
 * ValueCell. A column takes any row that has the fields it reads, so lists of different records
 * can share it.
 */
import type { ContractSide } from "../../../model/engine/terminalMarkets";
import type { OrderAction } from "../../../model/engine/terminalOrders";
import { pnlToneClass } from "../../../ui/kit/figureTones";
import { formatUsdSigned } from "../../../ui/kit/formatters";
import type { TableColumn } from "../../../ui/kit/RecordTable";
import { ValueCell, type ValueCellProps } from "../../../ui/kit/ValueCell";

interface Sided {
  side: ContractSide;
  /** The outcome's own word. */
  sideLabel?: string | null;
}

interface Traded extends Sided {
  action: OrderAction;
}

type FigureFormat = Pick<ValueCellProps, "fmt" | "title">;

export function SideText({ side, sideLabel }: Sided) {
  // Whatever isn't `yes` counts as the second outcome. The number appears only in the title, and
  // only where there is a label.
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

export function ActionText({ action, side }: Traded) {
  return (
    <span className={action === "buy" ? "tavrek-win" : "tavrek-loss"}>
      {action} {side.toUpperCase()}
    </span>
  );
}

/**
 * The row itself serves as the props of SideText.
 */
export const sideColumn: TableColumn<Sided> = { header: "Side", cell: SideText };

/**
 * `read` picks the figure from a row; null and undefined are passed on for ValueCell to show.
 */
export function figureColumn<Row>(
  header: string,
  read: (row: Row) => number | null | undefined,
  format: FigureFormat,
): TableColumn<Row> {
  return { header, kind: "num", cell: (row) => <ValueCell v={read(row)} {...format} /> };
}

export function PnlText({ value, title }: { value: number | null; title?: string }) {
  return (
    <span className={pnlToneClass(value)} title={title}>
      <ValueCell v={value} fmt={formatUsdSigned} />
    </span>
  );
}
