// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import type { BookLevel, OrderBook } from "#model/engine/terminalMarkets";
import { wait } from "#ui/kit/testing/userActions";
import { OrderBookPanel } from "./OrderBookPanel";

// Runs after a failed test too, so neither a leftover panel nor the fake clock of the last test
// can reach another one.
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

/** Ten contracts at each price. */
const levelsAt = (...prices: number[]): BookLevel[] =>
  prices.map((priceCents, index) => ({
    priceCents,
    size: 10,
    notionalUsd: priceCents / 10,
    cumulative: (index + 1) * 10,
  }));

/**
 * Twelve asks are more than the panel shows, and the missing ask depth has to come out as a dash.
 */
const book: OrderBook = {
  conditionId: "0x1",
  tokenSide: "yes",
  bids: levelsAt(61, 60, 59),
  asks: levelsAt(62, 63, 64, 65, 66, 67, 68, 69, 70, 71, 72, 73),
  bestBid: 61,
  bestAsk: 62,
  spreadCents: 1,
  midCents: 61.5,
  bidDepthUsd: 18,
  askDepthUsd: null,
  available: true,
  fetchedAt: "",
  source: "clob",
  note: null,
};

// Of the twelve asks the eight cheapest remain, dearest on top, so that 62 ends up right above the
// best bid of 61.
it("puts the best prices next to each other, with bars that compare both sides", () => {
  const onPick = vi.fn();
  render(<OrderBookPanel book={book} side="yes" onPick={onPick} />);
  const rows = screen.getAllByRole("button");
  const rowOf = (price: number) => rows.find((row) => row.textContent?.startsWith(`${price}.0¢`));
  expect(rows.map((row) => Number.parseFloat(row.textContent ?? ""))).toEqual([
    ...[69, 68, 67, 66, 65, 64, 63, 62],
    ...[61, 60, 59],
  ]);
  // The scale is the larger total of both sides, hidden levels included: 120 for the asks against
  // 30 for the bids. The ask at 67 is the sixth, so 60 / 120 gives 50%; the bid at 59 is the
  // third, so 30 / 120 gives 25%.
  expect(rowOf(67)?.style.getPropertyValue("--depth")).toBe("50%");
  expect(rowOf(59)?.style.getPropertyValue("--depth")).toBe("25%");

  fireEvent.click(screen.getByText("63.0¢"));
  expect(onPick.mock.calls).toEqual([[63]]);
});

// The other side's book must look like none at all, since its prices would be wrong for the viewed
// side.
it.each<[string, OrderBook | null, RegExp]>([
  ["no book yet", null, /Loading…$/],
  ["the other side's book, after a change of sides", { ...book, tokenSide: "no" }, /Loading…$/],
  ["an unreadable book", { ...book, available: false }, /The book could not be read\.$/],
  [
    "two empty sides",
    { ...book, bids: [], asks: [], midCents: null },
    /no asksmid—.*no bidsbid depth \$18\.00ask depth —$/,
  ],
])("says so for %s", (_name, shown, text) => {
  const { container } = render(<OrderBookPanel book={shown} side="yes" onPick={() => {}} />);
  expect(container.textContent).toMatch(text);
  expect(screen.queryAllByRole("button")).toEqual([]);
});

// A failed request leaves the old levels clickable and only marks them, with the reason as
// tooltip.
it("says so while the newest book can't be read", () => {
  render(<OrderBookPanel book={book} problem="RPC timed out" side="yes" onPick={() => {}} />);
  expect(screen.getByText("not up to date").title).toBe("RPC timed out");
  expect(screen.getAllByRole("button").length).toBeGreaterThan(0);
});

it("stands still while the pointer is on its way to a level, unless that goes on moving or the book can't be read", async () => {
  vi.useFakeTimers();
  const panelOf = (shown: OrderBook) => <OrderBookPanel book={shown} side="yes" onPick={() => {}} />;
  const bookAt = (price: number): OrderBook => ({ ...book, bids: levelsAt(price), asks: [] });
  const { rerender } = render(panelOf(bookAt(50)));

  // The move starts the aiming, so the book at 51 is held back until the pointer has rested for
  // 300 ms.
  fireEvent.pointerMove(document.body);
  rerender(panelOf(bookAt(51)));
  screen.getByText("50.0¢");
  await wait(300);
  screen.getByText("51.0¢");

  // Moves 200 ms apart never reach the rest of 300 ms, so only the limit of 1000 ms can end the
  // hold: five rounds add up to exactly that, and 52 appears after the last.
  for (let moves = 0; moves < 5; moves++) {
    fireEvent.pointerMove(document.body);
    rerender(panelOf(bookAt(52)));
    screen.getByText("51.0¢");
    await wait(200);
  }
  screen.getByText("52.0¢");

  // A rest ends the earlier aiming, so the next move begins a new one. Even then an unreadable
  // book replaces the held levels at once.
  await wait(300);
  fireEvent.pointerMove(document.body);
  rerender(panelOf({ ...book, available: false }));
  screen.getByText("The book could not be read.");
});
