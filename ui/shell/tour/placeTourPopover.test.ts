/*
 * Checks where `placeTourPopover` puts a card of 320 by 200 around targets of different shapes.
 * The table passes no preferred sides, so its rows work down the default order of right, left,
 * bottom and top, and then to the middle. The last test passes an order of its own.
 */
import { expect, it } from "vitest";
import { type PopoverSide, placeTourPopover } from "./placeTourPopover";

const card = { width: 320, height: 200 };
const window = { width: 1380, height: 900 };
const sidebarItem = { width: 220, height: 30 };

// In the first row, left is 10 + 220 + 14 = 244 and top is 300 + (30 - 200) / 2 = 215. The next
// two would get tops of -35 and 775, which are held to 44 and 688.
it.each([
  ["beside it", { left: 10, top: 300, ...sidebarItem }, window, { side: "right", left: 244, top: 215 }],
  [
    "below the title bar",
    { left: 10, top: 50, ...sidebarItem },
    window,
    { side: "right", left: 244, top: 44 },
  ],
  [
    "inside the window",
    { left: 10, top: 860, ...sidebarItem },
    window,
    { side: "right", left: 244, top: 688 },
  ],
  [
    "left of what stands at the right edge",
    { left: 1340, top: 300, width: 30, height: 30 },
    window,
    { side: "left", left: 1006, top: 215 },
  ],
  [
    "below what is too wide",
    { left: 100, top: 100, width: 1200, height: 50 },
    window,
    { side: "bottom", left: 540, top: 164 },
  ],
  [
    "above what is too wide and stands low",
    { left: 100, top: 800, width: 1200, height: 50 },
    window,
    { side: "top", left: 540, top: 586 },
  ],
  [
    "in the middle of a full window",
    { left: 0, top: 40, width: 1380, height: 860 },
    window,
    { side: "center", left: 530, top: 350 },
  ],
  [
    "at the least margins of a window smaller than itself",
    { left: 0, top: 0, width: 300, height: 150 },
    { width: 300, height: 150 },
    { side: "center", left: 12, top: 44 },
  ],
])("puts the card %s", (_where, target, windowSize, place) => {
  expect(placeTourPopover(target, card, windowSize)).toEqual(place);
});

it("tries the sides in the order that the step prefers", () => {
  const target = { left: 600, top: 400, width: 100, height: 100 };
  // The right side has room too (714 + 320 = 1034), so the result depends on the order alone.
  const sides: PopoverSide[] = ["top", "right"];
  expect(placeTourPopover(target, card, window, sides)).toEqual({ side: "top", left: 490, top: 186 });
});
