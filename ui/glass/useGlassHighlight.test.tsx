// @vitest-environment happy-dom
import { act, cleanup, render } from "@testing-library/react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { SegmentedControl } from "./SegmentedControl";

/** Items of 50 px each; the page may widen them. */
let itemWidth = 50;
/**
 * Set by the fake observer, so that a test can announce new sizes by hand.
 */
let reportSizes: () => void = () => {};

/**
 * The test DOM does no layout, so sizes are stubbed and their changes have to be reported by the
 * test.
 */
class FakeResizeObserver {
  readonly #report: () => void;

  constructor(report: () => void) {
    this.#report = report;
  }
  observe(element: Element) {
    // Keeps the callback of an observer that watches a tab and passes over others. The hook makes
    // a new observer when the key changes, and the latest one replaces the one before.
    if (element.matches("[role=tab]")) reportSizes = this.#report;
  }
  disconnect() {}
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal("ResizeObserver", FakeResizeObserver);
  itemWidth = 50;
  vi.spyOn(HTMLElement.prototype, "offsetWidth", "get").mockImplementation(() => itemWidth);
  vi.spyOn(HTMLElement.prototype, "offsetHeight", "get").mockReturnValue(26);
  // A plain function, because it needs the element as `this`. The left edge follows from the place
  // among the siblings: `c` is third, so it lies at 2 * 50 = 100.
  vi.spyOn(HTMLElement.prototype, "offsetLeft", "get").mockImplementation(function (this: HTMLElement) {
    return [...(this.parentElement?.children ?? [])].indexOf(this) * itemWidth;
  });
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

const options = ["a", "b", "c"].map((value) => ({ value, label: value }));

function renderTabs(value: string) {
  const show = (chosen: string) => <SegmentedControl value={chosen} onChange={() => {}} options={options} />;
  const { container, rerender } = render(show(value));
  const lens = container.querySelector(".glass-lens-pill") as HTMLElement;
  return {
    choose: (chosen: string) => rerender(show(chosen)),
    rest: (ms: number) => act(() => vi.advanceTimersByTime(ms)),
    // `parseFloat` stops at the first character that can't belong to a number, which leaves the x
    // of the transform.
    readLens: () => ({
      x: Number.parseFloat(lens.style.transform.replace("translate(", "")),
      width: lens.style.width,
      isShown: lens.style.opacity === "1",
    }),
  };
}

// From `a` to `c` the lens travels from 0 to 100. After 100 ms it has to be between them, which a
// jump would fail; at the end no timer may be left, so the animation has stopped itself.
it("jumps to the first choice, glides to the next and comes to rest there", () => {
  const { choose, rest, readLens } = renderTabs("a");
  expect(readLens()).toEqual({ x: 0, width: "50px", isShown: true });
  choose("c");
  rest(100);
  expect(readLens().x).toBeGreaterThan(10);
  expect(readLens().x).toBeLessThan(90);
  rest(3000);
  expect(readLens()).toEqual({ x: 100, width: "50px", isShown: true });
  expect(vi.getTimerCount()).toBe(0);
});

// No option is called `none`, so the hook finds no item and hides the lens. The next choice is
// checked without advancing the clock: the lens has to be at 50 at once.
it("hides without a choice and doesn't glide in from nowhere", () => {
  const { choose, readLens } = renderTabs("none");
  expect(readLens().isShown).toBe(false);
  choose("b");
  expect(readLens()).toEqual({ x: 50, width: "50px", isShown: true });
  choose("none");
  expect(readLens().isShown).toBe(false);
});

// A width of 0 stands for a folded item and hides the lens. Each new size has to show without any
// time passing, since a resize makes the lens jump: 2 * 80 = 160, later 2 * 50 = 100.
it("stays on its item when the items grow, fold away and come back", () => {
  const { readLens } = renderTabs("c");
  for (const [width, expected] of [
    [80, { x: 160, width: "80px", isShown: true }],
    [0, { isShown: false }],
    [50, { x: 100, width: "50px", isShown: true }],
  ] as const) {
    itemWidth = width;
    reportSizes();
    expect(readLens()).toMatchObject(expected);
  }
});
