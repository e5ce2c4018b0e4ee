import { useState } from "react";
import type { TableColumn, TableSort } from "./RecordTable";

export interface TableSortOptions {
  /** The header of the column that sorts at first; without it the rows keep their own order. */
  initial?: string;
  /** Whether another click on the sorted column reverses it. */
  isReversible?: boolean;
}

/** Sorts by the columns that have `sortBy`: `<RecordTable columns={columns} keyOf={…} {...useTableSort(columns, rows)} />`. */
export function useTableSort<Row>(
  columns: readonly TableColumn<Row>[],
  rows: readonly Row[],
  { initial, isReversible = true }: TableSortOptions = {},
) {
  const [choice, setChoice] = useState({ header: initial, isReversed: false });
  const column = columns.find(({ header }) => header === choice.header);
  const onSort = (header: string) =>
    setChoice({ header, isReversed: isReversible && header === choice.header && !choice.isReversed });

  if (!column?.sortBy) return { rows, sort: null, onSort };
  const sort: TableSort = {
    header: column.header,
    isAscending: Boolean(column.ascendsFirst) !== choice.isReversed,
  };
  return { rows: sortRows(rows, column.sortBy, sort.isAscending), sort, onSort };
}

/** Rows without a value come last in both directions; equal ones keep their order. */
function sortRows<Row>(
  rows: readonly Row[],
  sortBy: NonNullable<TableColumn<Row>["sortBy"]>,
  isAscending: boolean,
): readonly Row[] {
  const read = (row: Row) => {
    const value = sortBy(row) ?? null;
    return Number.isNaN(value) ? null : value;
  };
  return rows.toSorted((a, b) => {
    const [first, second] = [read(a), read(b)];
    if (first === null || second === null) return Number(first === null) - Number(second === null);
    const order = typeof first === "string" ? first.localeCompare(String(second)) : first - Number(second);
    return isAscending ? order : -order;
  });
}
