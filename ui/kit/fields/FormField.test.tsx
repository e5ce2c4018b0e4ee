// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from "@testing-library/react";
import { useState } from "react";
import { afterEach, expect, it, vi } from "vitest";
import { DecimalInput } from "./DecimalInput";
import { FormField } from "./FormField";
import { numberText, parseNumberField } from "./numberFieldText";

afterEach(cleanup);

// The hint or error sits inside the label and so becomes part of the input's name, hence the
// pattern `/^Name/`. The group takes its name from the label's span alone, so "Sides" matches
// exactly.
it("names one control, but never presses the first of several", () => {
  const onPick = vi.fn();
  render(
    <>
      <FormField label="Name" hint="At most 40 letters" error="Taken">
        <input />
      </FormField>
      <FormField label="Sides" isGroup>
        <button type="button" onClick={onPick}>
          Yes
        </button>
      </FormField>
    </>,
  );
  expect(screen.getByRole("textbox", { name: /^Name/ })).toBeTruthy();
  expect(screen.getByRole("alert").textContent).toBe("Taken");
  expect(screen.queryByText("At most 40 letters")).toBeNull();

  expect(screen.getByRole("group", { name: "Sides" })).toBeTruthy();
  // Inside a real label, this click would be passed on to the Yes button.
  fireEvent.click(screen.getByText("Sides"));
  expect(onPick).not.toHaveBeenCalled();
});

/**
 * Holds the text as a parent would; with a fixed `value`, React would put the old text back after
 * each change.
 */
function Amount() {
  const [text, setText] = useState("");
  return <DecimalInput value={text} onChange={setText} />;
}

it("lets only digits and decimal signs be typed", () => {
  render(<Amount />);
  const input = screen.getByRole<HTMLInputElement>("spinbutton");
  fireEvent.change(input, { target: { value: "-12e3,5" } });
  // The minus sign and the "e" are dropped, the comma stays as typed.
  expect(input.value).toBe("123,5");
});

// Null stands for a blank field and NaN for text that is refused. "1,000" could be a thousand or
// one, so it is refused, while "0,125" and "1234,567" can't be grouped thousands and are read as
// decimals.
it.each([
  ["  ", null],
  [" 12 ", 12],
  ["0", 0],
  ["1.2.3", Number.NaN],
  ["4,5", 4.5],
  [",5", 0.5],
  ["-12,75", -12.75],
  ["0,125", 0.125],
  ["1234,567", 1234.567],
  ["1.125", 1.125],
  ["12.5", 12.5],
  ["1,000", Number.NaN],
  ["1.000", Number.NaN],
  ["2.500", Number.NaN],
  ["-250,000", Number.NaN],
  ["1,234.5", Number.NaN],
  ["1.234,5", Number.NaN],
  ["1,000,000", Number.NaN],
  ["1 000", Number.NaN],
  ["0x10", Number.NaN],
  ["１０．５", 10.5],
  ["٢٥", 25],
  ["۱۰۰", 100],
  ["۱۰٫۵", 10.5],
  ["९०", 90],
  ["१,०००", Number.NaN],
  ["10²", Number.NaN],
])("reads %j as %s", (text, value) => {
  // `toBe` compares with `Object.is`, so NaN matches NaN.
  expect(parseNumberField(text)).toBe(value);
  expect(parseNumberField(numberText(value ?? null))).toBe(value);
});
