import { join } from "node:path";
import type { Browser, Page } from "playwright-core";
import { openBundle } from "../openBundle";

/** A page with nothing but a chart, for which it has the function `drawChart`. */
export async function openChart(browser: Browser): Promise<Page> {
  const page = await openBundle(browser, join(import.meta.dirname, "page.tsx"));
  await page.evaluate(() => window.drawChart([50]));
  await page.waitForSelector("canvas");
  return page;
}
