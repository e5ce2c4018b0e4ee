// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { TimeInput } from "./TimeInput";

afterEach(cleanup);

it("keeps half a time while another program is in front, and shows the stored one where nothing is being typed", () => {
  const field = (value: string) => <TimeInput value={value} onChange={() => {}} />;
  const { rerender } = render(field("19:00"));
  // Looked up once and kept, because the shown time changes below while the element stays the same
  // across rerenders.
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
  // `fireEvent.blur` only sends the event; `document.activeElement` is still the input, as when
  // the whole window loses the focus.
  fireEvent.blur(input);
  expect(input.value).toBe("");
  // A real `blur()` takes the focus from the input as well.
  act(() => input.blur());
  expect(input.value).toBe("21:00");
});

it("gives what a hand sets once it is left, since each part on the way makes a whole time, too", async () => {
  const onChange = vi.fn();
  render(<TimeInput value="22:30" onChange={onChange} />);
  const input = screen.getByDisplayValue<HTMLInputElement>("22:30");
  // A key press comes before its change, as in a browser, so that a change by keyboard can be told
  // from one by mouse, which follows a `mouseDown` below.
  const type = (key: string, value: string) => {
    fireEvent.keyDown(input, { key });
    fireEvent.change(input, { target: { value } });
  };
  input.focus();
  type("1", "13:30");
  type("1", "23:30");
  fireEvent.mouseDown(input);
  fireEvent.change(input, { target: { value: "23:00" } });
  expect(onChange).not.toHaveBeenCalled();
  await act(async () => fireEvent.keyDown(input, { key: "Enter" }));
  expect(onChange.mock.calls).toEqual([["23:00"]]);
});
