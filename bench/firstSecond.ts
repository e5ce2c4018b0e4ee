import { rmSync, writeFileSync } from "node:fs";
import type { Browser } from "playwright-core";
import type { BenchResult } from "./benchResult";
import { median } from "./median";
import { openWindow } from "./openWindow";

const ROUNDS = 11;
const EMPTY_PAGE = "empty.html";
const EMPTY_PAGE_FILE = `build/dist/${EMPTY_PAGE}`;

/** From opening the address to the Dashboard's drawn curve, against an empty page from the same server. */
export async function benchFirstSecond(): Promise<BenchResult> {
  const { app, browser, page, close } = await openWindow("dashboard");
  try {
    await page.waitForSelector(".tavrek-canvas canvas");
    await page.close();
    writeFileSync(EMPTY_PAGE_FILE, "<!doctype html><html><head></head><body></body></html>");
    const emptyAddress = Object.assign(new URL(app.address), { pathname: EMPTY_PAGE }).href;
    const dashboard: number[] = [];
    const empty: number[] = [];
    for (let round = 0; round < ROUNDS; round++) {
      dashboard.push(await timeOpening(browser, app.address, ".tavrek-canvas canvas"));
      empty.push(await timeOpening(browser, emptyAddress, "body"));
    }
    return {
      name: "Opening to a drawn curve, times an empty page",
      value: median(dashboard) / median(empty),
      limit: 6,
      mustBe: "below",
    };
  } finally {
    rmSync(EMPTY_PAGE_FILE, { force: true });
    await close();
  }
}

/** Milliseconds until the end of the first frame that shows the element, with nothing in any cache. */
async function timeOpening(browser: Browser, address: string, selector: string): Promise<number> {
  const page = await browser.newPage({ viewport: { width: 1380, height: 900 } });
  await page.addInitScript((selector) => {
    const observer = new MutationObserver(() => {
      const element = document.querySelector(selector);
      if (!element) return;
      observer.disconnect();
      // Reports in the frame that first lays the element out; the task runs right after that frame is painted.
      const sizeObserver = new ResizeObserver(() => {
        sizeObserver.disconnect();
        void scheduler.postTask(() => console.debug(performance.now()), { priority: "user-blocking" });
      });
      sizeObserver.observe(element);
    });
    observer.observe(document, { childList: true, subtree: true });
  }, selector);
  // Reported through the console, since polling would run the driver's scripts in the page that is measured.
  const [report] = await Promise.all([
    page.waitForEvent("console", (message) => message.type() === "debug"),
    page.goto(address, { waitUntil: "commit" }),
  ]);
  await page.close();
  return Number(report.text());
}
