// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, beforeAll, expect, it, vi } from "vitest";
import { setGlassQuality } from "#ui/glass/glassState";
import { SpendingToggleRow } from "../spending/SpendingToggleRow";
import { ToggleRow } from "./ToggleRow";

beforeAll(() => setGlassQuality("frost"));
afterEach(cleanup);

it("toggles once, wherever it is pressed", () => {
  const onChange = vi.fn();
  render(<ToggleRow checked={false} onChange={onChange} label="Whales" />);
  const text = screen.getByText("Whales");
  const control = screen.getByRole("switch", { name: "Whales" });

  fireEvent.click(text);
  fireEvent.click(control);
  expect(onChange.mock.calls).toEqual([[true], [true]]);

  // A drag that begins on the switch and ends beside it reaches the row as a click.
  fireEvent.pointerDown(control);
  fireEvent.click(text);
  expect(onChange).toHaveBeenCalledTimes(2);
});

it.each([
  ["Wh", true],
  ["Whales", false],
])("that a press on its text marks “%s” meanwhile leaves it a press: %s", (marked, isPress) => {
  const onChange = vi.fn();
  render(<ToggleRow checked={false} onChange={onChange} label="Whales" />);
  const text = screen.getByText("Whales");
  fireEvent.pointerDown(text);
  getSelection()?.setBaseAndExtent(text.firstChild as Node, 0, text.firstChild as Node, marked.length);
  fireEvent.click(text);
  getSelection()?.removeAllRanges();
  expect(onChange.mock.calls.length === 1).toBe(isPress);
});

it.each(["at once", "late", "while it is held back"])(
  "is left as it was by a double or triple click on its text, where the first click shows %s",
  (shown) => {
    let checked = false;
    const onChange = vi.fn((next: boolean) => {
      checked = next;
    });
    const row = () => (
      <ToggleRow
        checked={shown !== "late" && checked}
        disabled={shown === "while it is held back" && checked}
        onChange={onChange}
        label="Whales"
      />
    );
    const { rerender } = render(row());
    const click = (detail: number) => {
      const text = screen.getByText("Whales");
      fireEvent.pointerDown(text);
      fireEvent.mouseDown(text, { detail });
      fireEvent.click(text, { detail });
      rerender(row());
    };
    for (const detail of [1, 2, 3]) click(detail);
    expect(onChange.mock.calls).toEqual([[true], [false]]);
    click(1);
    expect(onChange).toHaveBeenLastCalledWith(true);
  },
);

it("stays off when what it lets trade is stopped with a double click", () => {
  const onChange = vi.fn();
  render(<SpendingToggleRow spends checked onChange={onChange} label="Whales" />);
  const text = screen.getByText("Whales");
  for (const detail of [1, 2]) {
    fireEvent.mouseDown(text, { detail });
    fireEvent.click(text, { detail });
  }
  expect(onChange.mock.calls).toEqual([[false]]);
});

it("doesn't go on for a moment while a word beside it is marked, when that would spend", () => {
  vi.useFakeTimers();
  const onChange = vi.fn();
  render(<ToggleRow checked={false} waitsForSecondPress onChange={onChange} label="Whales" />);
  const text = screen.getByText("Whales");
  const pressTimes = (count: number) => {
    for (let detail = 1; detail <= count; detail++) {
      fireEvent.pointerDown(text);
      fireEvent.click(text, { detail });
    }
    vi.advanceTimersByTime(1000);
  };
  pressTimes(2);
  expect(onChange).not.toHaveBeenCalled();
  pressTimes(1);
  expect(onChange.mock.calls).toEqual([[true]]);

  // Whoever sees nothing happen presses the switch itself.
  fireEvent.pointerDown(text);
  fireEvent.click(text);
  fireEvent.pointerDown(screen.getByRole("switch"));
  vi.advanceTimersByTime(1000);
  expect(onChange).toHaveBeenCalledTimes(1);
  vi.useRealTimers();
});

it("ignores presses while disabled", () => {
  const onChange = vi.fn();
  render(<ToggleRow checked={false} onChange={onChange} label="Whales" disabled />);
  fireEvent.click(screen.getByText("Whales"));
  expect(onChange).not.toHaveBeenCalled();
  expect(screen.getByRole<HTMLInputElement>("switch").disabled).toBe(true);
});
