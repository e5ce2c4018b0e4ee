// @vitest-environment happy-dom
import { cleanup, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { GlassPanel } from "../GlassPanel";
import { GlassMaterial } from "./GlassMaterial";

/**
 * `vi.mock` is moved above the imports, so the spy its factory uses has to be hoisted with it.
 */
const generate = vi.hoisted(() => vi.fn((_shape: { borderRadius: number }) => "data:map"));
vi.mock("../optics/createDisplacementMapGenerator", () => ({
  createDisplacementMapGenerator: () => ({ generate, dispose() {} }),
}));

beforeEach(() => {
  // happy-dom does no layout and would report sizes of 0.
  vi.spyOn(HTMLElement.prototype, "offsetWidth", "get").mockReturnValue(200);
  vi.spyOn(HTMLElement.prototype, "offsetHeight", "get").mockReturnValue(100);
  // The one spy serves the whole module, so calls from an earlier case would otherwise still
  // count.
  generate.mockClear();
});
afterEach(() => {
  // Unmounts while the faked sizes are still in place.
  cleanup();
  vi.restoreAllMocks();
});

const rounded = <div style={{ borderRadius: 12 }} />;

it.each([
  [
    "its content's corners, for want of its own",
    <GlassMaterial key="" data-testid="surface">
      {rounded}
    </GlassMaterial>,
    12,
    "12px",
  ],
  [
    "its own corners",
    <GlassMaterial key="" data-testid="surface" style={{ borderRadius: 5 }}>
      {rounded}
    </GlassMaterial>,
    5,
    "5px",
  ],
  [
    "the given corners, also square ones",
    <GlassMaterial key="" data-testid="surface" radius={0}>
      {rounded}
    </GlassMaterial>,
    0,
    "0px",
  ],
  [
    "square corners on a panel without any",
    <GlassPanel key="" data-testid="surface">
      {rounded}
    </GlassPanel>,
    0,
    "",
  ],
])("has %s", (_case, surface, mapRadius, shownRadius) => {
  const { rerender } = render(surface);
  // Only the corner radius of the latest map matters here; other fields of the shape are ignored.
  expect(generate).toHaveBeenLastCalledWith(expect.objectContaining({ borderRadius: mapRadius }));
  rerender(surface);
  // The map and the element can differ: content corners of 12 are also written to the surface,
  // while the panel gets a map radius of 0 and no inline radius.
  expect(screen.getByTestId("surface").style.borderRadius).toBe(shownRadius);
});

it("warns a developer once of a background that hides the glass", () => {
  const warn = vi.spyOn(console, "warn").mockImplementation(() => {});
  // Stands in for a canvas: whatever is painted, the pixel reads back with alpha 255, fully
  // opaque.
  const context = { fillRect() {}, getImageData: () => ({ data: [0, 0, 0, 255] }) };
  vi.spyOn(HTMLCanvasElement.prototype, "getContext").mockReturnValue(context as never);
  const show = (strength: number) => (
    <GlassMaterial style={{ backgroundColor: "#123" }} optics={{ strength }}>
      Text
    </GlassMaterial>
  );
  const { rerender } = render(show(0.1));
  // A changed strength gives the second render new optics, so a warning repeated on change would
  // be counted.
  rerender(show(0.2));
  expect(warn).toHaveBeenCalledTimes(1);
});
