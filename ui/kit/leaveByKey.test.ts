// @vitest-environment happy-dom
import { expect, it, vi } from "vitest";
import { leaveByKey } from "./leaveByKey";

leaveByKey();

it.each([
  ["<button>Stop</button>", [" "], ["Enter", "PageDown"]],
  ["<button data-spends>Sell</button>", [" ", "Enter"], ["PageDown"]],
  ["<select><option>5 minutes</option></select>", ["PageDown", "ArrowUp", "5"], ["Tab"]],
  ["<input>", [], [" ", "PageDown"]],
])("%s that the pointer has used is left by %j, not by %j", (html, leaving, staying) => {
  document.body.innerHTML = html;
  const control = document.body.firstElementChild as HTMLElement;
  // The tests' DOM doesn't know it of lists.
  const matches = control.matches.bind(control);
  vi.spyOn(control, "matches").mockImplementation(
    (selector) => selector === ":focus-visible" || matches(selector),
  );
  /** Whether the key gets no further than to leave the control. */
  const isTaken = (key: string) =>
    !control.dispatchEvent(new KeyboardEvent("keydown", { key, bubbles: true, cancelable: true }));
  const press = (buttonDetail = 1) => {
    control.focus();
    control.dispatchEvent(new MouseEvent("mousedown", { detail: buttonDetail, bubbles: true }));
    control.dispatchEvent(new MouseEvent("click", { detail: 1, bubbles: true }));
    // Another window has come to the front for a while.
    control.dispatchEvent(new FocusEvent("focusout", { bubbles: true }));
    control.dispatchEvent(new FocusEvent("focusin", { bubbles: true }));
  };
  // As browsers press for screen readers.
  press(0);
  expect([...leaving, ...staying].filter(isTaken)).toEqual([]);
  for (const key of leaving) {
    press();
    expect(isTaken(key), key).toBe(true);
    expect(document.activeElement).toBe(document.body);
    // The keyboard has brought the focus back.
    control.focus();
    expect(isTaken(key), key).toBe(false);
  }
  press();
  expect(staying.filter(isTaken)).toEqual([]);
});
