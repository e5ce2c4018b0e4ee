// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { wait } from "./testing/userActions";
import { useStableOrder } from "./useStableOrder";

// Without this the list of an earlier test stays on the page, and `getByRole` throws when it finds
// two.
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

/** A row is a letter, its key, and a figure. */
function List({ newest }: { newest: string }) {
  // "b1" is the row with key "b" and figure 1. Parentheses mark a row that is gone.
  const { rows, isGone, pointerProps } = useStableOrder(newest.split(" "), (row) => row.charAt(0));
  return <ul {...pointerProps}>{rows.map((row) => (isGone(row) ? `(${row})` : row)).join(" ")}</ul>;
}

it.each([
  ["the pointer leaves", fireEvent.pointerLeave],
  ["a key is pressed", fireEvent.keyDown],
])("holds the rows in place under the pointer, with their newest figures, until %s", (_, release) => {
  const { rerender } = render(<List newest="b1 a1 c1" />);
  const list = screen.getByRole("list");
  // The pointer isn't over the list yet, so this order is taken over and is the one held from here
  // on.
  rerender(<List newest="a1 b1 c1" />);
  fireEvent.pointerEnter(list);
  rerender(<List newest="d2 c2 b2" />);
  // "a" keeps its last figure, "b" and "c" get new ones in their old places, and "d" joins at the
  // end although it came first.
  expect(list.textContent).toBe("(a1) b2 c2 d2");
  rerender(<List newest="e3 d3 b3" />);
  expect(list.textContent).toBe("(a1) b3 (c2) d3 e3");
  release(list);
  expect(list.textContent).toBe("e3 d3 b3");
});

it("doesn't gather rows for hours under a pointer that was left there", async () => {
  vi.useFakeTimers();
  const { rerender } = render(<List newest="a1" />);
  const list = screen.getByRole("list");
  fireEvent.pointerEnter(list);
  for (const newest of ["b2", "c3"]) {
    // Two waits of 200 s exceed the limit of 300 s together, but the movement after each one
    // restarts the count.
    await wait(200_000);
    fireEvent.pointerMove(list);
    rerender(<List newest={newest} />);
  }
  expect(list.textContent).toBe("(a1) (b2) c3");
  await wait(300_000);
  expect(list.textContent).toBe("c3");
});
