// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, it } from "vitest";
import { TimeInput } from "./TimeInput";

afterEach(cleanup);

it("keeps half a time while another program is in front, and shows the stored one where nothing is being typed", () => {
  const field = (value: string) => <TimeInput value={value} onChange={() => {}} />;
  const { rerender } = render(field("19:00"));
  const input = screen.getByDisplayValue<HTMLInputElement>("19:00");
  const type = (value: string) => fireEvent.change(input, { target: { value } });
  input.focus();
  type("20:00");
  // The window has lost the focus, not the field.
  fireEvent.blur(input);
  rerender(field("21:00"));
  expect(input.value).toBe("21:00");
  // Browsers give no value as long as a part is missing.
  type("");
  fireEvent.blur(input);
  expect(input.value).toBe("");
  act(() => input.blur());
  expect(input.value).toBe("21:00");
});
