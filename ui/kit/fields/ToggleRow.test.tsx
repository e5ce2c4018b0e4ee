// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, beforeAll, expect, it, vi } from "vitest";
import { setGlassQuality } from "#ui/glass/glassState";
import { ToggleRow } from "./ToggleRow";

beforeAll(() => setGlassQuality("frost"));
// Both tests render the text "Whales", so a row left over from the first would make `getByText`
// throw in the second.
afterEach(cleanup);

it("toggles once, wherever it is pressed", () => {
  const onChange = vi.fn();
  render(<ToggleRow checked={false} onChange={onChange} label="Whales" />);
  const text = screen.getByText("Whales");
  const control = screen.getByRole("switch", { name: "Whales" });

  fireEvent.click(text);
  fireEvent.click(control);
  // The mock changes nothing and `checked` stays false, so the second press asks for true again.
  expect(onChange.mock.calls).toEqual([[true], [true]]);

  // A drag that begins on the switch and ends beside it reaches the row as a click.
  fireEvent.pointerDown(control);
  fireEvent.click(text);
  // Still two calls: the click on the text doesn't count, because the pointer went down on the
  // switch.
  expect(onChange).toHaveBeenCalledTimes(2);
});

it("ignores presses while disabled", () => {
  const onChange = vi.fn();
  render(<ToggleRow checked={false} onChange={onChange} label="Whales" disabled />);
  fireEvent.click(screen.getByText("Whales"));
  expect(onChange).not.toHaveBeenCalled();
  expect(screen.getByRole<HTMLInputElement>("switch").disabled).toBe(true);
});
