// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { SpendingButton } from "./SpendingButton";

/**
 * Where each test starts: in Live, uncovered, in the front window. The mocks below read the
 * current scene, so changing it is enough to move or cover the button.
 */
const firstScene = {
  label: "Sell 20",
  amountUsd: 10,
  top: 0,
  isCovered: false,
  isWindowInFront: true,
  mustWait: true,
};
type Scene = typeof firstScene;

let scene = firstScene;

beforeEach(() => {
  scene = firstScene;
  vi.useFakeTimers();
  // The width must not be 0: the button takes such a box for one that no pointer can reach, and is
  // ready at once.
  vi.spyOn(Element.prototype, "getBoundingClientRect").mockImplementation(
    () => new DOMRect(0, scene.top, 100, 30),
  );
  vi.spyOn(document, "elementFromPoint").mockImplementation(() =>
    scene.isCovered ? document.body : screen.getByRole("button"),
  );
  vi.spyOn(document, "hasFocus").mockImplementation(() => scene.isWindowInFront);
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/**
 * The interval in the button sets state, so the clock is advanced inside act to have the new
 * render done before the next press.
 */
const wait = (ms: number) => act(() => vi.advanceTimersByTime(ms));

function open() {
  const onClick = vi.fn();
  const show = () => (
    <SpendingButton mustWait={scene.mustWait} amountUsd={scene.amountUsd} onClick={onClick}>
      {scene.label}
    </SpendingButton>
  );
  const { rerender } = render(show());
  return {
    change(changes: Partial<Scene>) {
      // The scene changes before the render, because the button measures itself in a layout effect
      // of that very render.
      scene = { ...scene, ...changes };
      rerender(show());
    },
    /** Whether a press gets through: the n-th of a quick series, or 0 for a key. */
    press(detail = 1, hold = () => {}) {
      onClick.mockClear();
      const button = screen.getByRole("button");
      // A key sends no pointerdown and clicks with detail 0; this is how the button tells it from
      // a pointer.
      if (detail > 0) fireEvent.pointerDown(button);
      hold();
      fireEvent.click(button, { detail });
      return onClick.mock.calls.length === 1;
    },
  };
}

it.each<[string, Partial<Scene>]>([
  ["moved", { top: 31 }],
  ["got other words", { label: "Buy 20" }],
  ["got another amount", { amountUsd: 11.5 }],
  ["lain below something", { isCovered: true }],
  ["stood in a window in the background", { isWindowInFront: false }],
])("can be pressed half a second after it has appeared or %s", (_change, changes) => {
  const { change, press } = open();
  // Looks come every 100 ms and five are needed: four have passed at 400 ms, and at 600 ms the
  // button is ready.
  const expectHalfSecond = () => {
    for (const passedMs of [0, 400]) {
      wait(passedMs);
      expect(press()).toBe(false);
    }
    wait(200);
    expect(press()).toBe(true);
  };
  expectHalfSecond();
  change(changes);
  expect(press()).toBe(false);
  // While it is covered or in the background, each look sets the count back to 0, so this has to
  // end before the half second can pass.
  change({ isCovered: false, isWindowInFront: true });
  expectHalfSecond();
});

it("counts an impatient press as soon as it is ready, but none that began before", () => {
  const { change, press } = open();
  const presses = [1, 2, 3, 4, 5, 6].map((count) => {
    wait(150);
    return press(count);
  });
  // The presses come at 150, 300, 450, 600, 750 and 900 ms. The fourth is the first after 500 ms,
  // and its click count of 4 doesn't matter.
  expect(presses).toEqual([false, false, false, true, true, true]);

  change({ top: 31 });
  // The pointer goes down before the button is ready and is released a second later. The click is
  // still refused, until a new pointerdown clears the mark.
  expect(press(1, () => wait(1000))).toBe(false);
  expect(press()).toBe(true);
});

it("stays ready while the market drifts, until that adds up to more than a tenth", () => {
  const { change, press } = open();
  wait(600);
  // Drift is measured from the 10 first seen, not from the last amount: 10.9 and 9.2 lie within 1
  // of it, 11.2 does not.
  for (const amountUsd of [10.5, 10.9, 9.2]) {
    change({ amountUsd });
    expect(press()).toBe(true);
  }
  change({ amountUsd: 11.2 });
  expect(press()).toBe(false);
});

it("lets keys press it wherever it has moved to, but not with other words", () => {
  const { change, press } = open();
  wait(600);
  const button = screen.getByRole("button");
  const matches = button.matches.bind(button);
  // Only the answer for :focus-visible is faked. The original was bound beforehand, or the mock
  // would call itself.
  vi.spyOn(button, "matches").mockImplementation((css) => css === ":focus-visible" || matches(css));
  change({ top: 900 });
  expect(press(0)).toBe(true);
  change({ label: "Buy 20" });
  expect(press(0)).toBe(false);
});

it("never waits in Paper, and waits anew in Live", () => {
  const { change, press } = open();
  wait(600);
  expect(press()).toBe(true);
  change({ mustWait: false });
  expect(press()).toBe(true);
  change({ label: "Buy 20", amountUsd: 50, top: 31 });
  expect(press()).toBe(true);
  // Paper forgets the first sight, so even the old words at the old place must wait again.
  change(firstScene);
  expect(press()).toBe(false);
});
