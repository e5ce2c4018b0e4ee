// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { animatedValue } from "./animatedValue";
import { tweenAnimatedValue } from "./tweenAnimatedValue";

// The fake clock also drives animation frames, so advancing it runs the tween's steps.
beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  // Keeps the stubbed `matchMedia` from reaching later tests.
  vi.unstubAllGlobals();
});

const linear = (progress: number) => progress;

it("moves to its target and completes once", () => {
  const value = animatedValue(0);
  const onComplete = vi.fn();
  tweenAnimatedValue(value, 10, { duration: 0.16, ease: linear, onComplete });
  vi.advanceTimersByTime(96);
  // The first frame only sets the start time. With frames 16 ms apart, the one at 96 ms is 80 of
  // 160 ms in, which is half way.
  expect(value.get()).toBeCloseTo(5, 0);
  expect(onComplete).not.toHaveBeenCalled();
  vi.advanceTimersByTime(200);
  expect(value.get()).toBe(10);
  expect(onComplete).toHaveBeenCalledTimes(1);
  // The last step requests no further frame.
  expect(vi.getTimerCount()).toBe(0);
});

it("gives way to a new tween of the same value", () => {
  const value = animatedValue(0);
  const onComplete = vi.fn();
  tweenAnimatedValue(value, 10, { duration: 0.2, onComplete });
  vi.advanceTimersByTime(50);
  tweenAnimatedValue(value, -1, { duration: 0.2 });
  vi.advanceTimersByTime(1000);
  // The second tween starts from wherever the first had got to. Had the first not been stopped,
  // its frames would go on writing values toward 10 and its `onComplete` would run.
  expect(value.get()).toBe(-1);
  expect(onComplete).not.toHaveBeenCalled();
});

it.each([
  ["it is there already", 10, { duration: 1 }, false],
  ["it may take no time", 0, { duration: 0 }, false],
  ["the system asks for reduced motion", 0, { duration: 1 }, true],
])("arrives at once when %s", (_reason, from, options, reducedMotion) => {
  vi.stubGlobal("matchMedia", () => ({ matches: reducedMotion }));
  const value = animatedValue(from);
  const onComplete = vi.fn();
  // Each case takes the early return: the value is set and `onComplete` runs within this call, so
  // no timer has to be advanced.
  tweenAnimatedValue(value, 10, { ...options, onComplete });
  expect(value.get()).toBe(10);
  expect(onComplete).toHaveBeenCalledTimes(1);
  expect(vi.getTimerCount()).toBe(0);
});
