// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, it } from "vitest";
import { RecordTable, type TableColumn } from "./RecordTable";
import { type TableSortOptions, useTableSort } from "./useTableSort";

/**
 * Each row covers a case: null and NaN both count as missing while 0 doesn't, b and é tie on
 * spread, and é belongs between b and f only when compared by locale.
 */
const rows = [
  { name: "b", move: 5, spread: 1 },
  { name: "é", move: null, spread: 1 },
  { name: "a", move: -8, spread: Number.NaN },
  { name: "f", move: 0, spread: 0.5 },
];
const columns: TableColumn<(typeof rows)[number]>[] = [
  { header: "Name", kind: "grow", cell: ({ name }) => name, sortBy: ({ name }) => name, ascendsFirst: true },
  { header: "Move", cell: () => <button type="button">Apply</button>, sortBy: ({ move }) => move },
  { header: "Spread", cell: () => null, sortBy: ({ spread }) => spread, ascendsFirst: true },
];

function Table(options: TableSortOptions) {
  const sorted = useTableSort(columns, rows, options);
  return (
    <RecordTable
      columns={columns}
      keyOf={({ name }) => name}
      detail={({ name }) => `More on ${name}`}
      {...sorted}
    />
  );
}

afterEach(cleanup);

/**
 * Takes the first match in document order, so which row a repeated button belongs to depends on
 * the current sort.
 */
const press = (name: string) => fireEvent.click(screen.getAllByRole("button", { name })[0] as Element);
const details = () => screen.queryAllByText(/^More on/).map((cell) => cell.textContent);

// Move sorts downwards first: 5, 0, -8, then the null. Going on to Spread drops the reversal,
// which gives 0.5, 1, 1 and the NaN last. Reversing Spread leaves b before é, since equal rows
// keep their order.
it.each<[TableSortOptions, string[], string]>([
  [{}, [], "b é a f"],
  [{}, ["Move"], "b f a é"],
  [{}, ["Move", "Move"], "a f b é"],
  [{}, ["Move", "Move", "Spread"], "f b é a"],
  [{}, ["Spread", "Spread"], "b é f a"],
  [{ initial: "Name" }, ["Name"], "f é b a"],
  [{ initial: "Move", isReversible: false }, ["Move"], "b f a é"],
])("sorts with %j after clicks on %j, missing values last", (options, clicks, order) => {
  const { container } = render(<Table {...options} />);
  for (const header of clicks) press(header);
  expect([...container.querySelectorAll("td.is-grow")].map((cell) => cell.textContent).join(" ")).toBe(order);
});

it("keeps one row open through a sort, and leaves a row's own buttons alone", () => {
  render(<Table />);
  // The click bubbles up to the row, which must ignore it because it came from a button.
  press("Apply");
  expect(details()).toEqual([]);
  fireEvent.click(screen.getByText("b"));
  fireEvent.click(screen.getByText("a"));
  // Sorting by name puts row a on top, so the Details button pressed next is the one of the open
  // row. If the row also handled that click, it would toggle twice.
  press("Name");
  expect(details()).toEqual(["More on a"]);
  press("Details");
  expect(details()).toEqual([]);
});
