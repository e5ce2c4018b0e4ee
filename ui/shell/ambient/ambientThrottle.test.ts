// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { onAmbientTick, startAmbientThrottle } from "./ambientThrottle";

function animationOf(className: string, iterations: number) {
  const holder = document.createElement("div");
  holder.className = className;
  const target = holder.appendChild(document.createElement("i"));
  return { currentTime: 40, pause: vi.fn(), effect: { target, getTiming: () => ({ iterations }) } };
}

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

it("moves endless decorations with the clock, and nothing while the window is hidden", () => {
  const aurora = animationOf("glass-aurora", Number.POSITIVE_INFINITY);
  const others = [animationOf("glass-aurora", 1), animationOf("spinner", Number.POSITIVE_INFINITY)];
  document.getAnimations = () => [aurora, ...others] as unknown as Animation[];
  const failing = onAmbientTick(() => {
    throw new Error("no canvas");
  });
  const onTick = vi.fn();
  const endTicks = onAmbientTick(onTick);

  startAmbientThrottle();
  startAmbientThrottle();
  vi.advanceTimersByTime(1000);
  expect(aurora.currentTime).toBe(40 + 14 * 67);
  expect(onTick).toHaveBeenCalledTimes(15);

  document.documentElement.toggleAttribute("data-window-hidden", true);
  vi.advanceTimersByTime(10_000);
  expect(aurora.currentTime).toBe(40 + 14 * 67);
  document.documentElement.toggleAttribute("data-window-hidden", false);
  vi.advanceTimersByTime(67);
  expect(aurora.currentTime).toBeGreaterThan(11_000);
  expect(aurora.pause).toHaveBeenCalledTimes(1);
  expect(others.map(({ currentTime }) => currentTime)).toEqual([40, 40]);

  failing();
  endTicks();
  vi.advanceTimersByTime(670);
  expect(onTick).toHaveBeenCalledTimes(16);
});
