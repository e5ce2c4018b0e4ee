import type { Key, ReactNode } from "react";
import { joinClasses } from "#ui/glass/joinClasses";

export interface TableColumn<Row> {
  header: string;
  /** Says what the column means. */
  title?: string;
  /** One column should grow: it takes the room that the others leave. */
  kind?: "grow" | "num" | "time";
  /** Leaves when the window is small. */
  isWideOnly?: boolean;
  cell: (row: Row) => ReactNode;
}

export interface RecordTableProps<Row> {
  columns: readonly TableColumn<Row>[];
  rows: readonly Row[];
  keyOf: (row: Row, index: number) => Key;
  /** Tints the rows that need the user. */
  isWarned?: (row: Row) => boolean;
}

export function RecordTable<Row>({ columns, rows, keyOf, isWarned }: RecordTableProps<Row>) {
  const classOf = ({ kind, isWideOnly }: TableColumn<Row>) =>
    joinClasses(kind && `is-${kind}`, isWideOnly && "is-wide-only") || undefined;
  return (
    <table className="tavrek-table">
      <thead>
        <tr>
          {columns.map((column) => (
            <th key={column.header} className={classOf(column)} title={column.title}>
              {column.header}
            </th>
          ))}
        </tr>
      </thead>
      <tbody>
        {rows.map((row, index) => (
          <tr key={keyOf(row, index)} className={isWarned?.(row) ? "is-warned" : undefined}>
            {columns.map((column) => (
              <td key={column.header} className={classOf(column)}>
                {column.cell(row)}
              </td>
            ))}
          </tr>
        ))}
      </tbody>
    </table>
  );
}
