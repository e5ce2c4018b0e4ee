// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { onAmbientTick, startAmbientThrottle } from "./ambientThrottle";

interface Motion {
  className: string;
  iterations?: number;
  duration: number;
  easing: string;
}

function animationOf({ className, iterations = Number.POSITIVE_INFINITY, duration, easing }: Motion) {
  const holder = document.createElement("div");
  holder.className = className;
  // The target is a child of the element with the class, as the throttle looks for ambient
  // elements among the ancestors too.
  const effect = {
    target: holder.appendChild(document.createElement("i")),
    getTiming: () => ({ iterations, duration }),
    getKeyframes: () => [{ easing }],
  };
  return { currentTime: 0, pause: vi.fn(), effect };
}

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

it("steps endless decorations by the clock: fewer while nobody touches the window, none while it is hidden", () => {
  const aurora = animationOf({ className: "glass-aurora", duration: 64_000, easing: "steps(128)" });
  const mascot = animationOf({ className: "tavrek-sprite", duration: 900, easing: "steps(9)" });
  const glow = animationOf({ className: "glass-aurora", duration: 5000, easing: "ease" });
  const others = [
    animationOf({ className: "spinner", duration: 900, easing: "linear" }),
    animationOf({ className: "glass-aurora", iterations: 1, duration: 900, easing: "linear" }),
  ];
  document.getAnimations = () => [aurora, mascot, glow, ...others] as unknown as Animation[];
  // Subscribed first, so it throws before onTick gets its turn at each step.
  const failing = onAmbientTick(() => {
    throw new Error("no canvas");
  });
  const onTick = vi.fn();
  const endTicks = onAmbientTick(onTick);
  startAmbientThrottle();
  startAmbientThrottle();
  const readTimes = () => [aurora, mascot, glow].map(({ currentTime }) => currentTime);

  // Steps at 67, 134 and so on up to 938 ms make 14. The aurora's step is 64,000 / 128 = 500 ms,
  // so it stands at 500. The glow has no steps() and counts from its takeover at 67 ms: 938 - 67 =
  // 13 * 67.
  vi.advanceTimersByTime(1000);
  expect(onTick).toHaveBeenCalledTimes(14);
  expect(readTimes()).toEqual([500, 900, 13 * 67]);

  // Ten seconds without a touch: only what moves slowly goes on.
  vi.advanceTimersByTime(9100);
  const [, mascotTime] = readTimes();
  onTick.mockClear();
  // Idle ticks come at 11,050, 12,050 and 13,050 ms. The mascot's 100 ms steps are below the 250
  // ms limit, so it rests.
  vi.advanceTimersByTime(3000);
  expect(onTick).not.toHaveBeenCalled();
  expect(readTimes()).toEqual([13_000, mascotTime, expect.any(Number)]);

  window.dispatchEvent(new Event("pointermove"));
  // Input doesn't cut short the idle timer already set, so the next tick comes at 14,050 ms, hence
  // the full second.
  vi.advanceTimersByTime(1000);
  expect(onTick).toHaveBeenCalled();
  expect(mascot.currentTime).toBeGreaterThan(13_000);

  document.documentElement.toggleAttribute("data-window-hidden", true);
  const hiddenTimes = readTimes();
  vi.advanceTimersByTime(10_000);
  expect(readTimes()).toEqual(hiddenTimes);
  document.documentElement.toggleAttribute("data-window-hidden", false);
  // Times follow the clock, so the aurora jumps from 14,000 to 24,000 instead of resuming where it
  // stopped.
  vi.advanceTimersByTime(1000);
  expect(aurora.currentTime).toBeGreaterThan(20_000);

  // Later ticks find the stored timing and don't pause again. The spinner, outside the ambient
  // elements, and the aurora that runs once are left to the browser.
  expect(aurora.pause).toHaveBeenCalledTimes(1);
  expect(others.map(({ currentTime, pause }) => [currentTime, pause.mock.calls.length])).toEqual([
    [0, 0],
    [0, 0],
  ]);
  failing();
  endTicks();
});
