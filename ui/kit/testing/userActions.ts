import { act, fireEvent, screen } from "@testing-library/react";
import { vi } from "vitest";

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
