// @vitest-environment happy-dom
import { cleanup, fireEvent, render } from "@testing-library/react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { useKeyboardShortcuts } from "./useKeyboardShortcuts";

const openPalette = vi.fn();
const openPage = vi.fn();

/**
 * The least that runs the hook, with a field to type into.
 */
function Window() {
  useKeyboardShortcuts(openPalette, openPage);
  return <input type="text" />;
}

// Jumps are timed with performance.now(), so the fake clock has to move it too.
beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  // Unmounting removes the hook's listener from the window; left there, it would answer the next
  // test's keys as well.
  cleanup();
  vi.useRealTimers();
  vi.clearAllMocks();
});

/** Keys as they are pressed; a number waits that many ms, "^" holds Ctrl down. */
function type(keys: (string | number)[], target: Element) {
  for (const key of keys) {
    // The last character is the key itself: "^k" gives "k" with Ctrl held, "t" just "t".
    if (typeof key === "number") vi.advanceTimersByTime(key);
    else fireEvent.keyDown(target, { key: key.at(-1), ctrlKey: key.startsWith("^") });
  }
}

// A jump stays open for less than 900 ms, so "t" counts after 899 but not after 1000. Whatever
// follows "g" uses the jump up: in the third case "x" does, and so does the first "/", which
// leaves only the second to open the palette.
it.each<[string, (string | number)[], string[], number]>([
  ["jumps", ["g", "t", "G", "d"], ["track", "discover"], 0],
  ["forgets a jump that comes too late", ["g", 1000, "t", "g", 899, "t"], ["track"], 0],
  ["lets any other key cancel a jump", ["g", "x", "t", "g", "/", "/"], [], 1],
  ["leaves the system's own keys alone", ["^g", "t", "g", "^t"], [], 0],
  ["opens the palette", ["/", "^k", "^K"], [], 3],
])("%s: %j", (_, keys, pages, palettes) => {
  render(<Window />);
  type(keys, document.body);
  expect(openPage.mock.calls.flat()).toEqual(pages);
  expect(openPalette).toHaveBeenCalledTimes(palettes);
});

it("types into a text field, where only Ctrl+K means the palette", () => {
  const { getByRole } = render(<Window />);
  type(["g", "t", "/", "^k"], getByRole("textbox"));
  expect(openPage).not.toHaveBeenCalled();
  expect(openPalette).toHaveBeenCalledTimes(1);
});

it("leaves the page alone under a dialog, where only Ctrl+K works", () => {
  render(<Window />);
  // Rendered beside the first tree, since the hook looks for an open dialog in the whole document.
  const { getByRole } = render(<div role="dialog" aria-modal="true" />);
  type(["g", "s", "/", "^k"], getByRole("dialog"));
  expect(openPage).not.toHaveBeenCalled();
  expect(openPalette).toHaveBeenCalledTimes(1);
});
