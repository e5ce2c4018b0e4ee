// @vitest-environment happy-dom
import { act, cleanup, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { GlassPanel } from "./GlassPanel";
import { setGlassQuality } from "./glassState";

/**
 * Vitest lifts `vi.mock` above the imports, so what its factory uses has to be hoisted with it.
 */
const generate = vi.hoisted(() => vi.fn(() => "data:map"));
vi.mock("./optics/createDisplacementMapGenerator", () => ({
  createDisplacementMapGenerator: () => ({ generate, dispose() {} }),
}));

beforeEach(() => {
  vi.stubGlobal("navigator", { userAgentData: {}, userAgent: "" });
  // happy-dom does no layout and would report a size of 0, so the panel is told that it measures
  // 300 × 100 px.
  vi.spyOn(HTMLElement.prototype, "offsetWidth", "get").mockReturnValue(300);
  vi.spyOn(HTMLElement.prototype, "offsetHeight", "get").mockReturnValue(100);
  // One test below switches to frost, so the quality is set again before each.
  setGlassQuality("live");
  generate.mockClear();
});
afterEach(() => {
  cleanup();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

const getPanel = () => screen.getByTestId("panel");
const readBackdrop = () => getPanel().style.getPropertyValue("backdrop-filter");

it("bends its backdrop by its own filter, which has a new name after every change", () => {
  const { rerender } = render(<GlassPanel data-testid="panel" />);
  const filters = [readBackdrop()];
  for (const bendPx of [12, 14]) {
    rerender(<GlassPanel data-testid="panel" bendPx={bendPx} />);
    filters.push(readBackdrop());
  }
  expect(new Set(filters).size).toBe(3);
  for (const filter of filters) expect(filter).toMatch(/^blur\(18px\) saturate\(1.5\) url\(.+\)$/);
  // The URL has to name the filter inside this very panel, or the backdrop would refer to nothing.
  expect(filters.at(-1)).toContain(`#${getPanel().querySelector("filter")?.id}`);
  // Three bends share one displacement map: the filter's name changes, but the map isn't worked
  // out again.
  expect(generate).toHaveBeenCalledTimes(1);
});

it("frosts only where the engine can't bend a backdrop", () => {
  // This user agent contains "Chrome" although browsers on an iPhone run on WebKit, so looking for
  // that word alone would give the wrong answer.
  vi.stubGlobal("navigator", { userAgent: "Mozilla/5.0 (iPhone) AppleWebKit/605.1 CriOS/120 Chrome/1" });
  render(<GlassPanel data-testid="panel" />);
  expect(readBackdrop()).toBe("blur(18px) saturate(1.5)");
});

it("keeps its content when live glass ends", () => {
  render(
    <GlassPanel data-testid="panel" className="tavrek-card">
      <input defaultValue="5" />
    </GlassPanel>,
  );
  const input = screen.getByRole<HTMLInputElement>("textbox");
  // Typed into the element and unknown to React: a remounted input would be back at 5.
  input.value = "52";
  act(() => setGlassQuality("frost"));
  expect(screen.getByRole("textbox")).toBe(input);
  expect(getPanel().className).toBe("glass-frost tavrek-card");
  expect(readBackdrop()).toBe("");
  expect(getPanel().querySelector("filter")).toBeNull();
});

it("stays frosted among live panels when told so", () => {
  render(<GlassPanel data-testid="panel" live={false} />);
  expect(getPanel().className).toBe("glass-frost");
});
