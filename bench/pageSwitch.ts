/*
 * Clicks through the sidebar's pages and counts animation frames until each heading appears. A
 * first pass loads the code of the pages, and its counts are dropped. Ten measured rounds follow,
 * and the lowest count of each title becomes its figure.
 */
import type { Page } from "playwright-core";
import type { BenchResult } from "./benchResult";
import { openWindow } from "./openWindow";

const TITLES = [
  "Discover",
  "Track",
  "Dashboard",
  "Settings",
  "Accounts",
  "Remote",
  "About",
  "Bot positions",
  "Signals",
  "History",
  "Logs",
  "Guide",
];
const ROUNDS = 10;
/** Of the pages whose heading differs from their title in the sidebar. */
const headings: Record<string, string> = { "Bot positions": "Positions" };

/** Frames from a click in the sidebar until the new page shows, with its code already loaded. */
export async function benchPageSwitch(): Promise<BenchResult[]> {
  const { page, close } = await openWindow("dashboard");
  try {
    await page.getByRole("tab", { name: "Advanced" }).click();
    await page.getByRole("navigation").getByRole("button", { name: "About" }).waitFor();
    const fewest = new Map<string, number>();
    for (const title of TITLES) await countFrames(page, title);
    for (let round = 0; round < ROUNDS; round++) {
      for (const title of TITLES) {
        // Requests still running for the page before would compete with the switch to the next.
        await page.waitForLoadState("networkidle");
        // The minimum is the least disturbed by other processes.
        fewest.set(
          title,
          Math.min(fewest.get(title) ?? Number.POSITIVE_INFINITY, await countFrames(page, title)),
        );
      }
    }
    return [...fewest].map(([title, frames]) => ({
      name: `Frames until ${title} is shown`,
      value: frames,
      limit: 2,
      mustBe: "below",
    }));
  } finally {
    await close();
  }
}

function countFrames(page: Page, title: string): Promise<number> {
  // The function runs in the browser and can't reach this module's constants, so title and heading
  // are passed as arguments.
  return page.evaluate(
    async ([title, heading]) => {
      const nextFrame = () => new Promise(requestAnimationFrame);
      const items = [...document.querySelectorAll<HTMLElement>(".tavrek-nav-item")];
      // Clicking right after a frame callback starts the count at the beginning of a frame, not at
      // a random point in it.
      await nextFrame();
      items.find(({ textContent }) => textContent === title)?.click();
      let frames = 0;
      // At least one frame is counted. A heading that is there at the second check gives 2, which
      // still meets the limit.
      do {
        await nextFrame();
        frames += 1;
      } while (!document.querySelector("h1")?.textContent.startsWith(heading));
      return frames;
    },
    [title, headings[title] ?? title] as const,
  );
}
