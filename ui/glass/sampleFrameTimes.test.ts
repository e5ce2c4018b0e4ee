// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { sampleFrameTimes } from "./sampleFrameTimes";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

it("lists the times between frames, and ends where none come", async () => {
  const sample = sampleFrameTimes();
  await vi.advanceTimersByTimeAsync(2000);
  const times = await sample;
  // Frames come every 16 ms here, so 1500 ms takes 94 intervals.
  expect(times.length).toBeGreaterThan(80);
  expect(new Set(times)).toEqual(new Set([16]));

  // This mock never calls back, so only the 2500 ms timer can end the sample; advancing 3000 ms
  // passes it, with no times noted.
  vi.spyOn(globalThis, "requestAnimationFrame").mockReturnValue(0);
  const stalled = sampleFrameTimes();
  await vi.advanceTimersByTimeAsync(3000);
  expect(await stalled).toEqual([]);
});
