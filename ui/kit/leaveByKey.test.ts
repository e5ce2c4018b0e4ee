// @vitest-environment happy-dom
import { expect, it, vi } from "vitest";
import { leaveByKey } from "./leaveByKey";

vi.useFakeTimers();
leaveByKey();

it.each([
  ["<button>Stop</button>", [" "], ["Enter", "PageDown"]],
  ["<button data-spends>Sell</button>", [" ", "Enter"], ["PageDown"]],
  ["<select><option>5 minutes</option></select>", ["PageDown", "ArrowUp", "5"], ["Tab"]],
  ["<input>", [], [" ", "PageDown"]],
])("%s that the pointer has used is left by %j, not by %j", (html, leaving, staying) => {
  vi.advanceTimersByTime(1000);
  document.body.innerHTML = html;
  const control = document.body.firstElementChild as HTMLElement;
  const seen = vi.spyOn(document, "elementFromPoint").mockReturnValue(control);
  const sendKey = (type: string, key: string) =>
    control.dispatchEvent(new KeyboardEvent(type, { key, bubbles: true, cancelable: true }));
  /** Whether the key gets no further than to leave the control. */
  const isTaken = (key: string) => !sendKey("keydown", key);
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

    for (const [lastKey, isMeant] of [
      // It has closed a question, which gives the focus back.
      ["Escape", false],
      ["Tab", true],
    ] as const) {
      press();
      control.blur();
      control.focus();
      sendKey("keyup", lastKey);
      expect(isTaken(key), `${lastKey} ${key}`).toBe(!isMeant);
    }
    control.blur();
    // The browser's own search has found it.
    window.dispatchEvent(new Event("focus"));
    control.focus();
    expect(isTaken(key), key).toBe(true);
  }
  press();
  expect(staying.filter(isTaken)).toEqual([]);
  // Reached by the keyboard, and scrolled away since.
  sendKey("keyup", "Tab");
  seen.mockReturnValue(null);
  for (const key of leaving) {
    control.focus();
    expect(isTaken(key), key).toBe(true);
  }
});
