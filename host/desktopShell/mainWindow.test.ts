/*
 * Checks which bounds a window gets from its stored bounds and the work areas of the screens. Two
 * areas stand side by side, the second left of the primary one and so at negative x. A row without
 * expected bounds means that the stored ones come back unchanged.
 */
import { expect, it, vi } from "vitest";
import { placeWindow } from "./mainWindow";

vi.mock("electron", () => import("../testing/fakeElectron"));

const primary = { x: 0, y: 0, width: 1920, height: 1040 };
const second = { x: -1600, y: 100, width: 1600, height: 900 };
const size = { width: 1200, height: 800 };
const byDefault = { width: 1380, height: 900 };

it.each([
  ["where it was", { x: 10, y: 10, ...size }, undefined],
  ["on the second screen", { x: -1500, y: 200, ...size }, undefined],
  ["partly outside, but within reach", { x: 1800, y: 900, ...size }, undefined],
  ["for the first time", null, byDefault],
  ["after its screen was taken away", { x: 4000, y: 10, ...size }, byDefault],
  ["with its title bar below every screen", { x: 10, y: 1035, ...size }, byDefault],
  ["with rubbish stored", { x: "10", width: {} } as never, byDefault],
])("opens the window %s", (_when, stored, placed) => {
  expect(placeWindow(stored, [primary, second])).toEqual(placed ?? stored);
});

// The margin of 40 comes off both sides: 1280 - 40 = 1240 and 700 - 40 = 660, each below its
// default.
it("leaves room around a new window on a small screen", () => {
  expect(placeWindow(null, [{ ...primary, width: 1280, height: 700 }])).toEqual({ width: 1240, height: 660 });
});
