/*
 * Draws one line with a gap in a real browser and checks it twice: by the pixels on the canvas,
 * then by the tip under the pointer. Both checks turn a point's index into a share of the plot's
 * width, so they don't depend on how wide the plot is.
 */
import { expect } from "vitest";
import { openChart } from "./harness/chart/openChart";
import { test } from "./harness/test";

const POINTS = 2000;
const QUIET = { from: 800, to: 1200 };

test("a line breaks where nothing traded, and the pointer finds the values", async ({ browser }) => {
  const page = await openChart(browser);
  // Both bounds still have a value, so points 801 to 1199 are empty. The others run from 40 to 59:
  // point 399 gets 59 and point 400 gets 40 again.
  const values = Array.from({ length: POINTS }, (_, index) =>
    index > QUIET.from && index < QUIET.to ? null : 40 + (index % 20),
  );
  await page.evaluate((values) => window.drawChart(values), values);

  const isDrawnAt = (index: number) =>
    page.evaluate((share) => {
      const canvas = document.querySelector("canvas");
      const plot = document.querySelector<HTMLElement>(".u-over");
      const x = (plot?.offsetLeft ?? 0) + share * (plot?.clientWidth ?? 0);
      // A column one pixel wide over the full height. Where nothing was drawn, all its channels
      // are 0.
      const column = canvas?.getContext("2d")?.getImageData(x, 0, 1, canvas.height).data ?? [];
      return column.some((channel) => channel > 0);
    }, index / POINTS);
  const drawn = await Promise.all([400, 820, 1000, 1180, 1600].map(isDrawnAt));
  expect(drawn).toEqual([true, false, false, false, true]);

  const plot = await page.locator(".tavrek-plot").boundingBox();
  const tip = page.locator(".tavrek-charttip");
  const pointAt = async (index: number) => {
    await page.mouse.move((plot?.x ?? 0) + (index / POINTS) * (plot?.width ?? 0), (plot?.y ?? 0) + 50);
    return tip.textContent();
  };
  // One point of tolerance either way, since many points share the width and the pointer may land
  // beside the one meant.
  expect(await pointAt(400)).toMatch(/^Point (399|40[01])Price \d+\.0$/);
  expect(await pointAt(1000)).toMatch(/Price no trades$/);
  await page.mouse.move(0, 0);
  await expect.poll(() => tip.count()).toBe(0);
  await page.close();
});
