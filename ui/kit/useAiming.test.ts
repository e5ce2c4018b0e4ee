// @vitest-environment happy-dom
import { act, fireEvent, renderHook } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { wait } from "./testing/userActions";
import { useAiming } from "./useAiming";

// Each test turns fake timers on for itself, and left on they would carry over into the next one.
afterEach(() => {
  vi.useRealTimers();
});

it.each([true, false])(
  "lasts from when the pointer sets out until it rests, up to the limit; then waits for a rest: %s",
  async (waitsForRest) => {
    vi.useFakeTimers();
    const times = { restMs: 300, longestMs: 1000, waitsForRest };
    const { result } = renderHook(() => useAiming(times));
    /** Gives what it tells right after each movement. */
    const moveFor = async (ms: number) => {
      // A set keeps each distinct answer once, so `[true]` means that the answer was true after
      // every single movement, and `[true, false]` that it changed on the way.
      const told = new Set<boolean>();
      for (let passed = 0; passed < ms; passed += 100) {
        fireEvent.pointerMove(window);
        told.add(result.current);
        await wait(100);
      }
      return [...told];
    };

    expect(await moveFor(500)).toEqual([true]);
    // The last movement came 100 ms before `moveFor` ended, so this makes 299 ms of rest, one
    // short of `restMs`.
    await wait(199);
    expect(result.current).toBe(true);
    await wait(1);
    expect(result.current).toBe(false);

    // The last movement comes at 900 ms and would hold until 1200, but the timer is cut to the 100
    // ms left before the limit.
    expect(await moveFor(1000)).toEqual([true]);
    expect(result.current).toBe(false);
    // Movements 100 ms apart never amount to a rest. With `waitsForRest` the answer stays false
    // throughout; without it, the first movement after each limit starts a new hold.
    expect(await moveFor(6000)).toEqual([!waitsForRest]);
    await wait(300);
    expect(result.current).toBe(false);
    expect(await moveFor(100)).toEqual([true]);
  },
);

it("lasts through a press, also after the limit", async () => {
  vi.useFakeTimers();
  const times = { restMs: 300, longestMs: 1000, waitsForRest: true };
  const { result } = renderHook(() => useAiming(times));
  for (let moves = 0; moves < 12; moves += 1) {
    fireEvent.pointerMove(window);
    await wait(100);
  }
  expect(result.current).toBe(false);
  // This comes at 1200 ms and holds until 1500. The movement at 1400 keeps that end and doesn't
  // push it to 1700.
  fireEvent.pointerDown(window);
  await wait(200);
  fireEvent.pointerMove(window);
  expect(result.current).toBe(true);
  await wait(100);
  expect(result.current).toBe(false);
});

it("lets the newest be drawn once, also when the pointer moves on in that moment", () => {
  vi.useFakeTimers();
  const told: boolean[] = [];
  renderHook(() => told.push(useAiming()));
  act(() => void fireEvent.pointerMove(window));
  act(() => {
    // The release falls due and the pointer moves within one `act`. Batched together, the two
    // updates would never draw the false between them.
    vi.advanceTimersByTime(1000);
    fireEvent.pointerMove(window);
  });
  expect(told).toEqual([false, true, false, true]);
});
