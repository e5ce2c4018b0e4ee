// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { CommitInput, type CommitInputProps } from "./CommitInput";

// Without this, the field of an earlier case would stay in the document and `getByLabelText` would
// throw on finding two.
afterEach(cleanup);

const input = () => screen.getByLabelText<HTMLInputElement>("Field");

it.each<[CommitInputProps["type"], string | number, string, string[]]>([
  ["number", 100, "50", ["50"]],
  ["number", 100, "4,5", ["4.5"]],
  ["number", 100, "1,000", []],
  ["number", 100, "", []],
  ["number", 100, "100", []],
  ["text", "abc", "  new  ", ["new"]],
  ["text", "abc", "   ", [""]],
])("a %s field of %s, left with '%s', commits %j", (type, value, text, committed) => {
  // `onCommit` only records, so `value` stays as it was and the field must fall back to it at the
  // end, whatever was committed.
  const onCommit = vi.fn();
  render(<CommitInput ariaLabel="Field" type={type} value={value} onCommit={onCommit} />);
  // Enter commits by way of a blur, which only a focused element can fire.
  input().focus();
  fireEvent.change(input(), { target: { value: text } });
  expect(onCommit).not.toHaveBeenCalled();
  fireEvent.keyDown(input(), { key: "Enter" });
  // Flattening turns `[["4.5"]]` into `["4.5"]`, so an empty list means that there was no call.
  expect(onCommit.mock.calls.flat()).toEqual(committed);
  expect(input().value).toBe(String(value));
});

it("follows the value, except while something is being typed", () => {
  const field = (value: string) => <CommitInput ariaLabel="Field" value={value} onCommit={() => {}} />;
  const { rerender } = render(field("one"));
  rerender(field("two"));
  expect(input().value).toBe("two");
  input().focus();
  fireEvent.change(input(), { target: { value: "typed" } });
  rerender(field("three"));
  expect(input().value).toBe("typed");
  fireEvent.blur(input());
  expect(input().value).toBe("three");
});
