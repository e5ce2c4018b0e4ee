// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { GlassButton } from "./GlassButton";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  // Unmounts while the fake clock is still in place, so that timers cleared on the way out are the
  // ones it handed out.
  cleanup();
  vi.useRealTimers();
});

/**
 * Lets three seconds of fake time pass, enough for the squash to settle; `act` applies the React
 * updates this causes.
 */
const rest = () => act(() => vi.advanceTimersByTime(3000));
/** The surface's scale on both axes; none at rest. */
const readSquash = () =>
  screen
    .getByRole("button")
    .parentElement?.style.transform.match(/[\d.]+/g)
    ?.map((scale) => Number(scale).toFixed(3));

it("squashes while it is pressed", () => {
  const onPointerDown = vi.fn();
  render(<GlassButton onPointerDown={onPointerDown}>Sell</GlassButton>);
  fireEvent.pointerDown(screen.getByRole("button"));
  rest();
  // Pressed, the surface loses 2.2% of its width and twice that, 4.4%, of its height.
  expect(readSquash()).toEqual(["0.978", "0.956"]);
  expect(onPointerDown).toHaveBeenCalledTimes(1);
  fireEvent.pointerUp(screen.getByRole("button"));
  rest();
  expect(readSquash()).toBeUndefined();
  // The animation has to stop once it is at rest, not keep a timer going.
  expect(vi.getTimerCount()).toBe(0);
});

it("isn't left squashed when it is switched off under the pointer, and doesn't squash then", () => {
  const { rerender } = render(<GlassButton>Sell</GlassButton>);
  fireEvent.pointerDown(screen.getByRole("button"));
  // No pointerup follows, so switching the button off has to release the squash by itself.
  rerender(<GlassButton disabled>Selling…</GlassButton>);
  rest();
  fireEvent.pointerDown(screen.getByRole("button"));
  rest();
  expect(readSquash()).toBeUndefined();
  expect(vi.getTimerCount()).toBe(0);
});

it("keeps the focus while it is disabled, and neither acts nor submits then", () => {
  // One spy takes both clicks and submits, so an empty call list rules out either.
  const onUse = vi.fn((event) => event.preventDefault());
  const renderForm = (disabled: boolean) => (
    <form onSubmit={onUse}>
      <GlassButton type="submit" disabled={disabled} onClick={onUse}>
        Check
      </GlassButton>
    </form>
  );
  const { rerender } = render(renderForm(false));
  const button = screen.getByRole<HTMLButtonElement>("button");
  act(() => button.focus());
  rerender(renderForm(true));
  fireEvent.click(button);
  expect([document.activeElement, onUse.mock.calls]).toEqual([button, []]);
  // While focused, the button is disabled through `aria-disabled` alone; the native attribute
  // follows on blur.
  expect([button.disabled, button.getAttribute("aria-disabled")]).toEqual([false, "true"]);
  act(() => button.blur());
  expect(button.disabled).toBe(true);
});

it("is pressed once by a held Enter", () => {
  render(<GlassButton>Check</GlassButton>);
  const isPressed = (repeat: boolean) =>
    fireEvent.keyDown(screen.getByRole("button"), { key: "Enter", repeat });
  // `fireEvent` returns false when a handler prevented the default: the first keydown goes
  // through, the repeated one is stopped.
  expect([isPressed(false), isPressed(true)]).toEqual([true, false]);
});
