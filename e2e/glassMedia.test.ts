import { join } from "node:path";
import type { Browser, Page } from "playwright-core";
import { expect } from "vitest";
import { openBundle } from "./harness/openBundle";
import { test } from "./harness/test";

/** Nothing but the bending, so that a pixel's color tells from where it was taken. */
const optics = { strength: 0.4, dispersion: 0, frost: 0, brightness: 0, specular: 0 };
/** Above the middle, so that a picture or a lens that is upside down shows. */
const lens = { optics, size: 100, center: { x: 0.5, y: 0.25 } };
/** What a video's compression may change. */
const TOLERANCE = 5;

const openGlass = (browser: Browser) =>
  openBundle(browser, join(import.meta.dirname, "harness/glass/page.tsx"));

/** What the user sees at a point, whichever element draws it. */
async function readColor(page: Page, x: number, y: number) {
  const png = await page.screenshot({ clip: { x, y, width: 1, height: 1 } });
  return page.evaluate(
    async (bytes) => {
      const context = new OffscreenCanvas(1, 1).getContext("2d");
      context?.drawImage(await createImageBitmap(new Blob([new Uint8Array(bytes)])), 0, 0);
      const [red = 0, green = 0, blue = 0] = context?.getImageData(0, 0, 1, 1).data ?? [];
      return { red, green, blue };
    },
    [...png],
  );
}

/** The direction on each axis in which the picture at a point was taken from. */
async function readBend(page: Page, x: number, y: number) {
  const { red, green } = await readColor(page, x, y);
  return [red - x, green - y].map((shift) => (Math.abs(shift) > TOLERANCE ? Math.sign(shift) : 0));
}

test.for([
  { source: "canvas", autoPlay: true },
  { source: "video", autoPlay: true },
  { source: "video", autoPlay: false },
] as const)(
  "a lens bends a $source towards its centre (autoPlay $autoPlay)",
  async ({ source, autoPlay }, { browser }) => {
    const page = await openGlass(browser);
    await page.evaluate(([source, settings]) => window.showGlass(source, settings), [
      source,
      { ...lens, autoPlay },
    ] as const);

    await expect.poll(() => readBend(page, 103, 39), { message: "top left of the lens" }).toEqual([1, 1]);
    expect(await readBend(page, 153, 89), "bottom right of the lens").toEqual([-1, -1]);
    expect(await readBend(page, 103, 217), "outside the lens").toEqual([0, 0]);
    expect(await readColor(page, 5, 5), "the content").toEqual({ red: 0, green: 0, blue: 255 });
    await page.close();
  },
);

test("each lens of a list has its own optics, and a canvas that replaces a video keeps moving", async ({
  browser,
}) => {
  const page = await openGlass(browser);
  const lenses = [
    { x: 0.25, y: 0.5, w: 60, h: 60, optics: { brightness: 1, frost: 8 } },
    { x: 0.75, y: 0.5, w: 80, h: 40, optics: { brightness: -1 }, opacity: 0.5 },
  ];
  await page.evaluate((settings) => window.showGlass("video", settings), { optics, lenses });
  await expect.poll(() => readColor(page, 64, 128)).toEqual({ red: 255, green: 255, blue: 255 });
  expect((await readColor(page, 192, 128)).red).toBeCloseTo(192 / 2, -1);

  await page.evaluate((settings) => window.showGlass("canvas", settings), { optics, lenses });
  for (const blue of [100, 200]) {
    await page.evaluate((blue) => Reflect.set(window, "paintedBlue", blue), blue);
    await expect.poll(() => readColor(page, 128, 20)).toEqual({ red: 128, green: 20, blue });
  }
  await page.close();
});
