import { setTimeout as delay } from "node:timers/promises";
import type { CDPSession } from "playwright-core";
import type { BenchResult } from "./benchResult";
import { openWindow } from "./openWindow";

/** By then nothing is left to load, and the window knows that nobody touches it. */
const SETTLING_MS = 15_000;
/** Long enough for everything that happens from time to time. */
const SAMPLE_MS = 20_000;
const SAMPLES = 3;

/** What the page and its painting cost while nothing moves, without the help of a graphics card. */
export async function benchWindowAtRest(): Promise<BenchResult> {
  const { browser, close } = await openWindow("dashboard");
  try {
    const processes = await browser.newBrowserCDPSession();
    await delay(SETTLING_MS);
    const shares: number[] = [];
    for (let sample = 0; sample < SAMPLES; sample++) {
      const startedAt = performance.now();
      const busyMsBefore = await readBusyMs(processes);
      await delay(SAMPLE_MS);
      shares.push(((await readBusyMs(processes)) - busyMsBefore) / (performance.now() - startedAt));
    }
    return {
      name: "The window at rest",
      // The minimum is the least disturbed by other processes.
      value: Math.min(...shares) * 100,
      limit: 5,
      mustBe: "below",
      unit: "% of a core",
    };
  } finally {
    await close();
  }
}

async function readBusyMs(processes: CDPSession): Promise<number> {
  const { processInfo } = await processes.send("SystemInfo.getProcessInfo");
  return processInfo
    .filter(({ type }) => type === "renderer" || type === "GPU")
    .reduce((sum, { cpuTime }) => sum + cpuTime * 1000, 0);
}
