// @vitest-environment happy-dom
import { renderHook } from "@testing-library/react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { animatedValue } from "./animatedValue";
import { stepStretchSpring, useStretchSpring } from "./useStretchSpring";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/**
 * `kick` starts as an empty function. The tests call `kick.current` afresh each time, so they get
 * whatever the hook has put there by then.
 */
function renderSpring() {
  const travel = animatedValue(0);
  const stretch = animatedValue(0);
  const floor = { current: 0 };
  const kick = { current: () => {} };
  const { unmount } = renderHook(() => useStretchSpring(travel, stretch, floor, kick));
  return { travel, stretch, floor, kick, unmount };
}

it("holds its floor and comes to a full rest without one", () => {
  const { stretch, floor, kick } = renderSpring();
  floor.current = 0.22;
  kick.current();
  vi.advanceTimersByTime(3000);
  expect(stretch.get()).toBeCloseTo(0.22, 3);
  // A spring with a floor doesn't count as at rest, so one frame stays requested.
  expect(vi.getTimerCount()).toBe(1);

  floor.current = 0;
  vi.advanceTimersByTime(3000);
  // Exactly 0, although the spring by itself only comes near it: `isAtRest` already accepts a
  // stretch below 0.0006.
  expect(stretch.get()).toBe(0);
  expect(vi.getTimerCount()).toBe(0);
});

it("stretches what a pointer drags, but not what jumps", () => {
  const { travel, stretch } = renderSpring();
  // 100 px at once is a jump, unlike the steps of 20 px per frame below, which count as a drag.
  travel.set(100);
  vi.advanceTimersByTime(16);
  expect(stretch.get()).toBe(0);
  vi.advanceTimersByTime(1000);
  expect(vi.getTimerCount()).toBe(0);

  let longest = 0;
  for (let frame = 0; frame < 20; frame++) {
    travel.set(travel.get() + 20);
    vi.advanceTimersByTime(16);
    longest = Math.max(longest, stretch.get());
  }
  // 20 px every 16 ms is 1250 px per second, kept up for 320 ms. The bound lies below
  // `MAX_STRETCH`, 0.34, the highest target that speed alone can set.
  expect(longest).toBeGreaterThan(0.25);
  vi.advanceTimersByTime(5000);
  expect(stretch.get()).toBe(0);
});

it("stops with its component", () => {
  const { travel, kick, unmount } = renderSpring();
  travel.set(10);
  unmount();
  // After unmounting, neither a change of `travel` nor a kick may request a frame.
  travel.set(20);
  kick.current();
  expect(vi.getTimerCount()).toBe(0);
});

it("survives a long gap between two frames", () => {
  const still = { stretch: 0, velocity: 0 };
  // A step is cut to 0.033 s. From rest, the velocity becomes 176 × 0.22 × 0.033 ≈ 1.28 and the
  // stretch about 0.042; a full second would give a stretch of 38.72.
  expect(stepStretchSpring(still, 1, 0, 0.22)).toEqual(stepStretchSpring(still, 0.033, 0, 0.22));
});
