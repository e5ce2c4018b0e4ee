// @vitest-environment happy-dom
import { act, cleanup, render } from "@testing-library/react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { animatedValue } from "../motion/animatedValue";
import { GlassLens } from "./GlassLens";
import type { LensValues } from "./lensSettings";

/**
 * Returns the same URL each time; the tests look only at how often and with what it is called.
 */
const generate = vi.hoisted(() => vi.fn(() => "data:map"));
vi.mock("../optics/createDisplacementMapGenerator", () => ({
  createDisplacementMapGenerator: (size: number) => ({ size, generate, dispose() {} }),
}));

beforeEach(() => {
  // Only the timeouts are faked. Microtasks stay real, so the painter's batched paint still runs
  // when a test waits 0 ms.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  // The test DOM does no layout. Without a size the surface would count as empty, and the lens
  // would get neither primitives nor a map.
  vi.spyOn(HTMLElement.prototype, "offsetWidth", "get").mockReturnValue(200);
  vi.spyOn(HTMLElement.prototype, "offsetHeight", "get").mockReturnValue(100);
  generate.mockClear();
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

function renderLens(values: LensValues) {
  const show = (shown: LensValues) => (
    <GlassLens values={shown} lens={{ dispersion: 0.5, strength: 0.1 }}>
      Text
    </GlassLens>
  );
  const { container, rerender } = render(show(values));
  const filter = container.querySelector("filter") as Element;
  return {
    container,
    change: (changed: LensValues) => rerender(show(changed)),
    wait: (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms)),
    // Read anew on each call, since the painter renames the same filter element with each write.
    readFilterId: () => filter.id,
    readLensX: () => filter.querySelector("feDisplacementMap")?.getAttribute("x"),
  };
}

it("follows a moving value under a new filter name, with one map and one paint a turn", async () => {
  const x = animatedValue(0.2);
  const y = animatedValue(0.5);
  const lens = renderLens({ x, y, lensW: 20, lensH: 10, edgeBias: 0 });
  const before = lens.readFilterId();
  // The lens takes 20% of the width, so its left edge lies 0.1 left of its center: 0.2 − 0.1 =
  // 0.1.
  expect(lens.readLensX()).toBe("0.1");

  // Three changes in one task are to give a single paint, which shows as a version number higher
  // by exactly one.
  x.set(0.5);
  y.set(0.6);
  x.set(0.8);
  await lens.wait(0);
  expect(Number(lens.readLensX())).toBeCloseTo(0.7, 6);
  const versions = [before, lens.readFilterId()].map((id) => Number(id.split("-v")[1]));
  expect(versions[1]).toBe((versions[0] ?? 0) + 1);
  expect(generate).toHaveBeenCalledTimes(1);
});

it("draws a growing lens's map once it stands still, and a resized one's at once", async () => {
  const lensW = animatedValue(20);
  const lens = renderLens({ lensW, lensH: 10 });
  // Each step restarts the 90 ms pause after only 10 ms, so during the growth the map of the first
  // render is still the only one.
  for (let step = 1; step <= 10; step++) {
    lensW.set(20 + step);
    await lens.wait(10);
  }
  expect(generate).toHaveBeenCalledTimes(1);
  await lens.wait(90);
  expect(generate).toHaveBeenCalledTimes(2);
  // At 30% of 200 px the lens is 60 px wide, so half of it is 30.
  expect(generate).toHaveBeenLastCalledWith(expect.objectContaining({ lensHalfWidth: 30 }));

  lens.change({ lensW: 40, lensH: 10 });
  // New values from a render skip the pause: no time passes between the change and this check.
  expect(generate).toHaveBeenCalledTimes(3);
});

it("displaces red, green and blue each by its share", () => {
  const { container } = renderLens({});
  const scales = [...container.querySelectorAll("feDisplacementMap")].map((primitive) =>
    Number(primitive.getAttribute("scale")).toFixed(4),
  );
  // A dispersion of 0.5 spreads the colors by 0.22 × 0.5 = 0.11, half to each side of green. With
  // a strength of 0.1 that gives 0.1 × 1.055, 0.1 × 1 and 0.1 × 0.945.
  expect(scales).toEqual(["0.1055", "0.1000", "0.0945"]);
});
