// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { CopyButton } from "./CopyButton";
import { ToastProvider } from "./toasts/ToastProvider";

afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

it("says Copied for a moment, and only when the clipboard took the text", async () => {
  vi.useFakeTimers();
  // Just the first write fails; the second click reaches the real method of the test DOM.
  const write = vi.spyOn(navigator.clipboard, "writeText").mockRejectedValueOnce(new Error("Denied"));
  render(<CopyButton text="482913" />, { wrapper: ToastProvider });
  const button = screen.getByRole("button", { name: "Copy" });

  // The async `act` lets the clipboard's promise settle before the title is read.
  await act(async () => fireEvent.click(button));
  expect(screen.getByText("Could not reach the clipboard.")).toBeDefined();
  expect(button.title).toBe("Copy");

  await act(async () => fireEvent.click(button));
  expect(write).toHaveBeenLastCalledWith("482913");
  expect(button.title).toBe("Copied");
  // 2000 ms is more than the 1500 ms for which the button shows its tick.
  act(() => void vi.advanceTimersByTime(2000));
  expect(button.title).toBe("Copy");
});
