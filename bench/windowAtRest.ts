import { setTimeout as delay } from "node:timers/promises";
import type { CDPSession } from "playwright-core";
import type { BenchResult } from "./benchResult";
import { median } from "./median";
import { openWindow } from "./window/openWindow";

/** By then nothing is left to load, and the window knows that nobody touches it. */
const SETTLING_MS = 15_000;
const SAMPLES = 7;
const SAMPLE_MS = 3000;

/** What the page and its painting cost while the window is only looked at, without the help of a graphics card. */
export async function benchWindowAtRest(): Promise<BenchResult> {
  const { page, close } = await openWindow("dashboard");
  try {
    const browser = await page.context().browser()?.newBrowserCDPSession();
    if (!browser) throw new Error("The browser can't be asked for its processes.");
    await delay(SETTLING_MS);
    const shares: number[] = [];
    for (let sample = 0; sample < SAMPLES; sample++) {
      const startedAt = performance.now();
      const busyBefore = await readBusyMs(browser);
      await delay(SAMPLE_MS);
      shares.push(((await readBusyMs(browser)) - busyBefore) / (performance.now() - startedAt));
    }
    console.log(shares);
    return {
      name: "The window at rest",
      value: median(shares) * 100,
      limit: 5,
      keeps: "below",
      unit: "% of a core",
    };
  } finally {
    await close();
  }
}

async function readBusyMs(browser: CDPSession): Promise<number> {
  const { processInfo } = await browser.send("SystemInfo.getProcessInfo");
  return processInfo
    .filter(({ type }) => type === "renderer" || type === "GPU")
    .reduce((sum, { cpuTime }) => sum + cpuTime * 1000, 0);
}
