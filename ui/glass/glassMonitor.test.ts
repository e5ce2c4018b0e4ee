// @vitest-environment happy-dom
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest";
import { createSlownessDetector } from "./glassMonitor";

/**
 * Vitest lifts `vi.mock` above the imports, so the mock it hands out must be hoisted too, or the
 * factory would find it uninitialized.
 */
const sampleFrameTimes = vi.hoisted(() => vi.fn<() => Promise<number[]>>());
vi.mock("./sampleFrameTimes", () => ({ sampleFrameTimes }));

beforeEach(() => {
  vi.useFakeTimers();
  // The monitor keeps its timer, baseline and strikes in module variables. A fresh module for each
  // test keeps them from carrying over.
  vi.resetModules();
  localStorage.clear();
  sampleFrameTimes.mockReset();
});
afterEach(() => {
  vi.useRealTimers();
  document.documentElement.removeAttribute("data-window-hidden");
});

describe("createSlownessDetector", () => {
  it.each([
    ["the first sample, however slow", [90], false],
    ["two slow samples in a row", [5, 13, 13], true],
    ["one slow sample", [5, 13], false],
    ["slow samples with a fast one between", [5, 13, 5, 13], false],
    ["frames of less than 12 ms", [5, 11, 11], false],
    ["frames within half more than the best", [15, 20, 20], false],
  ])("judges %s", (_case, medians, expected) => {
    const isTooSlow = createSlownessDetector();
    // The 1 and the 500 leave the tested number as the median. For 5, 13, 13 the limit is max(1.5
    // × 5, 12) = 12, so both 13s are strikes. After 15 the limit is 22.5, so 20 passes.
    expect(medians.map((median) => isTooSlow([1, median, 500])).at(-1)).toBe(expected);
  });
});

async function startMonitor() {
  const { startGlassMonitor, nudgeGlassMonitor } = await import("./glassMonitor");
  const { getGlassState } = await import("./glassState");
  startGlassMonitor();
  return { nudgeGlassMonitor, getGlassState };
}

it("steps down after two slow samples, however long the window was hidden between them", async () => {
  // Each sample holds 20 intervals, the fewest that the monitor judges. The 5 sets the baseline
  // and each 30 is a strike.
  for (const interval of [5, 30, 30]) {
    sampleFrameTimes.mockResolvedValueOnce(Array.from({ length: 20 }, () => interval));
  }
  const { getGlassState } = await startMonitor();
  await vi.advanceTimersByTimeAsync(4000 + 20_000);
  document.documentElement.setAttribute("data-window-hidden", "");
  // Checks go on while the window is hidden but return before sampling, so the one strike from
  // before stays.
  await vi.advanceTimersByTimeAsync(60_000);
  expect(sampleFrameTimes).toHaveBeenCalledTimes(2);
  expect(getGlassState().live).toBe(true);

  document.documentElement.removeAttribute("data-window-hidden");
  await vi.advanceTimersByTimeAsync(20_000);
  expect(getGlassState()).toMatchObject({ autoDemoted: true, live: false });
  await vi.advanceTimersByTimeAsync(60_000);
  // Once demoted, the glass isn't live, and later checks return without taking a sample.
  expect(sampleFrameTimes).toHaveBeenCalledTimes(3);
});

it("measures soon after a nudge and ignores a sample that was cut short", async () => {
  // Three intervals are too few to judge, so the slow median of 90 never counts as a strike.
  sampleFrameTimes.mockResolvedValue([5, 90, 90]);
  const { nudgeGlassMonitor, getGlassState } = await startMonitor();
  nudgeGlassMonitor();
  await vi.advanceTimersByTimeAsync(1200);
  expect(sampleFrameTimes).toHaveBeenCalledTimes(1);
  await vi.advanceTimersByTimeAsync(60_000);
  // The nudge replaced the first check at 4000 ms. Checks run at 1200, 21,200, 41,200 and 61,200
  // ms, which makes four.
  expect(sampleFrameTimes).toHaveBeenCalledTimes(4);
  expect(getGlassState().live).toBe(true);
});
