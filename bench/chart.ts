import { chromium } from "playwright-core";
import { openChart } from "#e2e/harness/chart/openChart";
import { findBrowser } from "#scripts/findBrowser.mjs";
import type { BenchResult } from "./benchResult";
import { median } from "./median";

const WARM_UP_ROUNDS = 20;
const ROUNDS = 100;

/** A line of 2,000 points that changes as a whole, drawn without the help of a graphics card. */
export async function benchChart(): Promise<BenchResult> {
  const browser = await chromium.launch({ executablePath: findBrowser() });
  try {
    const page = await openChart(browser);
    const times: number[] = [];
    const bareTimes: number[] = [];
    for (let round = 0; round < WARM_UP_ROUNDS + ROUNDS; round++) {
      const values = Array.from({ length: 2000 }, (_, index) => priceAt(index + round * 7));
      times.push(await page.evaluate((values) => window.drawChart(values), values));
      bareTimes.push(await page.evaluate((values) => window.drawBareChart(values), values));
    }
    return {
      name: "Redrawing a chart of 2,000 points, times the bare library",
      value: median(times.slice(WARM_UP_ROUNDS)) / median(bareTimes.slice(WARM_UP_ROUNDS)),
      limit: 1.5,
      mustBe: "below",
    };
  } finally {
    await browser.close();
  }
}

/** Wavers like a price, with a break now and then. */
function priceAt(index: number): number | null {
  if (index % 400 < 10) return null;
  return 50 + 20 * Math.sin(index / 90) + 6 * Math.sin(index / 11) + 3 * Math.sin(index * 1.7);
}
