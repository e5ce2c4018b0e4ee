import type { Page } from "playwright-core";
import type { BenchResult } from "./benchResult";
import { median } from "./median";
import { openWindow } from "./window/openWindow";

const PAGES = ["Discover", "Track", "Dashboard"];
const ROUNDS = 7;

/** Frames from the press in the sidebar to the one that shows the new page, whose code is there already. */
export async function benchPageSwitch(): Promise<BenchResult[]> {
  const { page, close } = await openWindow("dashboard");
  try {
    const frames: Record<string, number[]> = Object.fromEntries(PAGES.map((title) => [title, []]));
    for (let round = 0; round <= ROUNDS; round++) {
      for (const title of PAGES) {
        const count = await countFrames(page, title);
        if (round > 0) frames[title]?.push(count);
        await page.waitForLoadState("networkidle");
      }
    }
    console.log(frames);
    return PAGES.map((title) => ({
      name: `Frames until ${title} is painted`,
      value: median(frames[title] ?? []),
      limit: 2,
      keeps: "below",
    }));
  } finally {
    await close();
  }
}

function countFrames(page: Page, title: string): Promise<number> {
  return page.evaluate(
    (title) =>
      new Promise((resolve) => {
        const item = [...document.querySelectorAll<HTMLElement>(".tavrek-nav-item")].find(
          ({ textContent }) => textContent === title,
        );
        let frames = 0;
        const t0 = performance.now();
        const look = () => {
          frames += 1;
          if (document.querySelector("h1")?.textContent === title) { console.log(title, frames, performance.now() - t0); resolve(frames); }
          else requestAnimationFrame(look);
        };
        // Right after a frame, as if the press had just been heard.
        requestAnimationFrame(() =>
          setTimeout(() => {
            item?.click();
            requestAnimationFrame(look);
          }),
        );
      }),
    title,
  );
}
