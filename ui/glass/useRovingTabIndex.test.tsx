// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from "@testing-library/react";
import { useRef } from "react";
import { afterEach, expect, it } from "vitest";
import { useRovingTabIndex } from "./useRovingTabIndex";

/**
 * Two buttons in each row show that a stop covers the whole row and that arrows keep to the same
 * column.
 */
function Markets({ titles }: { titles: string[] }) {
  const list = useRef<HTMLUListElement>(null);
  useRovingTabIndex(list, "li");
  return (
    <ul ref={list}>
      {titles.map((title) => (
        <li key={title}>
          <button type="button">star {title}</button>
          <button type="button">{title}</button>
        </li>
      ))}
    </ul>
  );
}

const stops = () =>
  screen
    .getAllByRole("button")
    .filter(({ tabIndex }) => tabIndex === 0)
    .map(({ textContent }) => textContent);
const press = (key: string) => fireEvent.keyDown(document.activeElement as Element, { key });

afterEach(cleanup);

it("is one stop in a list that changes, at the row that had the focus last", () => {
  const { rerender } = render(<Markets titles={["a", "b", "c"]} />);
  expect(stops()).toEqual(["star a", "a"]);

  // The text has to match in full, so this finds the second button and not `star a`.
  screen.getByText("a").focus();
  press("ArrowDown");
  expect(document.activeElement?.textContent).toBe("b");
  // The keys keep the element of `b` when a row is put above it, so the stop stays with it.
  rerender(<Markets titles={["new", "a", "b", "c"]} />);
  expect(stops()).toEqual(["star b", "b"]);

  press("End");
  // Already on the last row, so the step is clamped and the focus stays.
  press("ArrowDown");
  expect(document.activeElement?.textContent).toBe("c");
  // The row with the stop is gone, and the first one takes over.
  rerender(<Markets titles={["a", "b"]} />);
  expect(stops()).toEqual(["star a", "a"]);
});
