import { ArrowDown, ArrowUp, ChevronRight } from "lucide-react";
import { Fragment, type Key, type MouseEvent, type ReactNode, useState } from "react";
import { joinClasses } from "#ui/glass/joinClasses";
import { IconButton } from "../IconButton";
import type { StableOrder } from "../useStableOrder";
import "./recordTable.css";

export interface TableColumn<Row> {
  /** Unique within its table, unless the column has an `id`. */
  header: string;
  id?: string;
  /** Says what the column means. */
  title?: string;
  /** One column should grow: it takes the room that the others leave. An icon column hides its header. */
  kind?: "grow" | "num" | "time" | "icon";
  /** Hidden when the window is small. */
  isWideOnly?: boolean;
  /** Keeps the column from changing its width with the rows that are shown. */
  minWidthPx?: number;
  cell: (row: Row, index: number) => ReactNode;
  /** Makes the column sortable through `useTableSort`. */
  sortBy?: (row: Row) => number | string | null | undefined;
  /** The first click sorts downwards unless this is set. */
  ascendsFirst?: boolean;
}

export interface TableSort {
  header: string;
  isAscending: boolean;
}

export interface RecordTableProps<Row> {
  columns: readonly TableColumn<Row>[];
  rows: readonly Row[];
  keyOf: (row: Row, index: number) => Key;
  /** Tints the rows that need the user. */
  isWarned?: (row: Row) => boolean;
  /** From `useStableOrder`, along with its rows. */
  order?: Omit<StableOrder<Row>, "rows">;
  /** Shown under a row that was clicked; one row is open at a time. */
  detail?: (row: Row) => ReactNode;
  sort?: TableSort | null;
  onSort?: (header: string) => void;
  className?: string;
}

export function RecordTable<Row>(props: RecordTableProps<Row>) {
  const { columns, rows, keyOf, isWarned, order, detail, sort, onSort, className } = props;
  const [openKey, setOpenKey] = useState<Key | null>(null);

  const renderRow = (row: Row, index: number) => {
    const key = keyOf(row, index);
    const isOpen = key === openKey;
    const toggle = () => setOpenKey(isOpen ? null : key);
    return (
      <Fragment key={key}>
        <tr
          className={
            joinClasses(
              isWarned?.(row) && "is-warned",
              order?.isGone(row) && "tavrek-gone",
              detail && "tavrek-row-expandable",
            ) || undefined
          }
          onClick={detail && ((event) => isOnControl(event) || toggle())}
        >
          {detail && (
            <td className="is-icon">
              <IconButton
                icon={ChevronRight}
                label="Details"
                className="tavrek-row-toggle"
                isSmall
                aria-expanded={isOpen}
                onClick={toggle}
              />
            </td>
          )}
          {columns.map((column) => (
            <td key={column.id ?? column.header} className={columnClass(column)}>
              {column.cell(row, index)}
            </td>
          ))}
        </tr>
        {detail && isOpen && (
          <tr className="tavrek-row-detail">
            <td colSpan={columns.length + 1}>{detail(row)}</td>
          </tr>
        )}
      </Fragment>
    );
  };

  return (
    <table className={joinClasses("tavrek-table", className)}>
      <thead>
        <tr>
          {detail && <th className="is-icon" aria-label="Details" />}
          {columns.map((column) => (
            <Heading key={column.id ?? column.header} column={column} sort={sort} onSort={onSort} />
          ))}
        </tr>
      </thead>
      <tbody {...order?.pointerProps}>{rows.map(renderRow)}</tbody>
    </table>
  );
}

type HeadingProps<Row> = { column: TableColumn<Row> } & Pick<RecordTableProps<Row>, "sort" | "onSort">;

function Heading<Row>({ column, sort, onSort }: HeadingProps<Row>) {
  const { header, title, kind, minWidthPx, sortBy } = column;
  const cell = { className: columnClass(column), title, style: { minWidth: minWidthPx } };
  if (kind === "icon") return <th {...cell} aria-label={header} />;
  if (!sortBy || !onSort) return <th {...cell}>{header}</th>;

  const isSorted = sort?.header === header;
  const Arrow = sort?.isAscending ? ArrowUp : ArrowDown;
  return (
    <th {...cell} aria-sort={isSorted ? (sort.isAscending ? "ascending" : "descending") : undefined}>
      <button type="button" className="tavrek-sort" onClick={() => onSort(header)}>
        {header}
        {isSorted && <Arrow className="tavrek-icon" aria-hidden />}
      </button>
    </th>
  );
}

function columnClass<Row>({ kind, isWideOnly }: TableColumn<Row>): string | undefined {
  return joinClasses(kind && `is-${kind}`, isWideOnly && "is-wide-only") || undefined;
}

/** Clicks in a cell's dialog bubble to the row too, though the dialog lies outside it. */
function isOnControl({ target, currentTarget }: MouseEvent): boolean {
  const element = target as Element;
  return !currentTarget.contains(element) || element.closest("button, a, input, select, label") !== null;
}
