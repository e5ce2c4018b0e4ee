// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { ToastProvider } from "./ToastProvider";
import { type ToastApi, useToast } from "./useToast";

/**
 * Set whenever `Page` renders, so that tests can call the api from outside a component.
 */
let toast: ToastApi;

function Page() {
  toast = useToast();
  return null;
}

beforeEach(() => {
  // Must come before any push, or a notice's timeout would run on the real clock.
  vi.useFakeTimers();
  render(
    <ToastProvider>
      <Page />
    </ToastProvider>,
  );
});
afterEach(() => {
  // Unmounts while the fake clock is still in place, so pending timeouts are cleared on the clock
  // that made them.
  cleanup();
  vi.useRealTimers();
});

const shown = () => [...document.querySelectorAll(".tavrek-toast")].map((card) => card.textContent);

it("piles notices up, oldest first, each for its own time", () => {
  act(() => {
    toast.push("Long", "warn", 8000);
    toast.success("Saved");
  });
  expect(shown()).toEqual(["Long", "Saved"]);
  // "Saved" has the default 4500 ms; "Long" needs the further 3500 to reach 8000.
  act(() => vi.advanceTimersByTime(4500));
  expect(shown()).toEqual(["Long"]);
  act(() => vi.advanceTimersByTime(3500));
  expect(shown()).toEqual([]);
});

it("removes a dismissed notice at once and leaves the others alone", () => {
  act(() => {
    toast.error("First");
    toast.push("Second", "info", 9000);
  });
  fireEvent.click(screen.getAllByLabelText("Dismiss")[0] as HTMLElement);
  expect(shown()).toEqual(["Second"]);
  // The dismissed notice's time is up here, and that must not touch the other one.
  act(() => vi.advanceTimersByTime(4500));
  expect(shown()).toEqual(["Second"]);
});
