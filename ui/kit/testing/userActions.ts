import { act, fireEvent, screen, waitFor } from "@testing-library/react";
import { expect, vi } from "vitest";

export function button(name: string | RegExp): HTMLButtonElement {
  return screen.getByRole("button", { name });
}

/** Clicks a button, and waits for what that sets off. */
export function press(name: string | RegExp) {
  return act(async () => fireEvent.click(button(name)));
}

/** Needs fake timers. */
export function wait(ms = 0) {
  return act(() => vi.advanceTimersByTimeAsync(ms));
}

/** An action that outlived its test file would set state in a window that is gone. */
export function waitUntilReady(name: string | RegExp) {
  const isWorking = () => button(name).matches(':disabled, [aria-busy="true"]');
  return waitFor(() => expect(isWorking()).toBe(false), { timeout: 10_000 });
}
