// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { NumberField } from "./NumberField";

afterEach(cleanup);

const input = () => screen.getByRole<HTMLInputElement>("spinbutton");

/**
 * The async `act` also lets settled promises run their handlers, which is when the field returns
 * to the stored value after a change.
 */
const leave = () => act(async () => input().blur());

/**
 * The focus comes first because the field ignores new values only while it has it, and because a
 * blur needs a focused element.
 */
function type(text: string) {
  input().focus();
  fireEvent.change(input(), { target: { value: text } });
}

it("reports a number once, within its bounds, when the field is left", async () => {
  const onChange = vi.fn();
  const field = (value: number) => <NumberField value={value} onChange={onChange} min={1} max={10} />;
  const { rerender } = render(field(5));
  type("25");
  expect(onChange).not.toHaveBeenCalled();
  fireEvent.keyDown(input(), { key: "Enter" });
  // 25 is clamped to the maximum of 10 before it is reported, and the field shows the 10 at once,
  // before the prop follows.
  expect(onChange.mock.calls).toEqual([[10]]);
  expect(input().value).toBe("10");

  rerender(field(10));
  type("10");
  await leave();
  // Without `whenEmptied`, an emptied field reports nothing and shows the stored 10 again.
  type("");
  await leave();
  expect(input().value).toBe("10");
  expect(onChange).toHaveBeenCalledTimes(1);
});

// The 6 is only remembered while the field has the focus; on leaving, the typed 7 is compared with
// it and reported.
it("keeps what is being typed while a new value arrives", async () => {
  const onChange = vi.fn();
  const { rerender } = render(<NumberField value={5} onChange={onChange} />);
  type("7");
  rerender(<NumberField value={6} onChange={onChange} />);
  expect(input().value).toBe("7");
  await leave();
  expect(onChange.mock.calls).toEqual([[7]]);
});

// The text still reads "5" when the field is left. It counts as unedited, so it isn't reported
// over the newer 6.
it("doesn't undo a value that arrived while the field was only visited", async () => {
  const onChange = vi.fn();
  const { rerender } = render(<NumberField value={5} onChange={onChange} />);
  input().focus();
  rerender(<NumberField value={6} onChange={onChange} />);
  await leave();
  expect(input().value).toBe("6");
  expect(onChange).not.toHaveBeenCalled();
});

it("shows the stored value again when a change was refused", async () => {
  // The result itself isn't looked at: once the promise settles, the field shows the newest
  // `value`, which is still 5 here.
  render(<NumberField value={5} onChange={async () => false} />);
  type("50");
  await leave();
  expect(input().value).toBe("5");
});

it("reads a comma as the decimal sign, and refuses one that may separate thousands", async () => {
  const onChange = vi.fn();
  render(<NumberField value={5} onChange={onChange} />);
  type("1,000");
  screen.getByRole("alert");
  await leave();
  expect(input().value).toBe("5");
  type("4,5");
  await leave();
  expect(onChange.mock.calls).toEqual([[4.5]]);
});

it("steps by the arrow keys, within its bounds", () => {
  render(<NumberField value={0.2} onChange={() => {}} step={0.1} max={0.35} />);
  const press = (key: string) => {
    fireEvent.keyDown(input(), { key });
    return input().value;
  };
  // The second step would reach 0.4 and is held at 0.35, and the step down starts from there: 0.35
  // - 0.1 = 0.25.
  expect(["ArrowUp", "ArrowUp", "ArrowDown"].map(press)).toEqual(["0.3", "0.35", "0.25"]);
});
