// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import type { BookLevel, OrderBook } from "#model/engine/terminalMarkets";
import { wait } from "#ui/kit/testing/userActions";
import { OrderBookPanel } from "./OrderBookPanel";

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

it("puts the best prices next to each other, with bars that compare both sides", () => {
  const onPick = vi.fn();
  render(<OrderBookPanel book={book} side="yes" onPick={onPick} />);
  const rows = screen.getAllByRole("button");
  const rowOf = (price: number) => rows.find((row) => row.textContent?.startsWith(`${price}.0¢`));
  expect(rows.map((row) => Number.parseFloat(row.textContent ?? ""))).toEqual([
    ...[69, 68, 67, 66, 65, 64, 63, 62],
    ...[61, 60, 59],
  ]);
  expect(rowOf(67)?.style.getPropertyValue("--depth")).toBe("50%");
  expect(rowOf(59)?.style.getPropertyValue("--depth")).toBe("25%");

  fireEvent.click(screen.getByText("63.0¢"));
  expect(onPick.mock.calls).toEqual([[63]]);
});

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

it("says so while the newest book can't be read", () => {
  render(<OrderBookPanel book={book} problem="RPC timed out" side="yes" onPick={() => {}} />);
  expect(screen.getByText("not up to date").title).toBe("RPC timed out");
  expect(screen.getAllByRole("button").length).toBeGreaterThan(0);
});

it("stands still while the pointer is on its way to a level, for five seconds at most", async () => {
  vi.useFakeTimers();
  const panelOf = (shown: OrderBook) => <OrderBookPanel book={shown} side="yes" onPick={() => {}} />;
  const bookAt = (price: number): OrderBook => ({ ...book, bids: levelsAt(price), asks: [] });
  const { rerender } = render(panelOf(bookAt(50)));
  const isShown = (price: number) => screen.queryByText(`${price}.0¢`) !== null;

  fireEvent.pointerMove(document.body);
  rerender(panelOf(bookAt(51)));
  expect(isShown(50)).toBe(true);
  await wait(1000);
  expect(isShown(51)).toBe(true);

  fireEvent.pointerMove(document.body);
  rerender(panelOf(bookAt(52)));
  for (let moves = 0; moves < 9; moves++) {
    await wait(500);
    expect(isShown(51)).toBe(true);
    fireEvent.pointerMove(document.body);
  }
  // The pointer moves on before the page has been drawn anew.
  act(() => {
    vi.advanceTimersByTime(500);
    fireEvent.pointerMove(document.body);
  });
  expect(isShown(52)).toBe(true);

  fireEvent.pointerMove(document.body);
  rerender(panelOf({ ...book, available: false }));
  screen.getByText("The book could not be read.");
});
