/*
 * Sends the same stream of position updates to three pages in turn: one without positions, the
 * dashboard and the full table. Each storm yields the number of React commits and the longest
 * main-thread task. The commit counter lives in the window and runs on from storm to storm, so
 * each takes the difference between its start and its end.
 */
import type { Browser, Page } from "playwright-core";
import type { RunningApp } from "#e2e/harness/startApp";
import type { BenchResult } from "./benchResult";
import { measureLongestTask } from "./longestTask";
import { makePositionUpdates } from "./makePositionUpdates";
import { openWindow } from "./openWindow";

declare global {
  interface Window {
    /** How often React has changed the page. */
    commits: number;
  }
}

const SECONDS = 10;
const UPDATES_PER_SEC = 1000;
const POSITIONS = 500;

const updates = makePositionUpdates(SECONDS * UPDATES_PER_SEC, POSITIONS);
/**
 * The first 500 updates carry the ids 0 to 499 once each, so they serve as the list of open
 * positions that the storm then updates.
 */
const calm = { rhythm: false, methods: { positions: { reply: updates.slice(0, POSITIONS) } } };

/** The cost of a thousand position updates a second, on a page that shows them and on one that doesn't. */
export async function benchPositionStorm(): Promise<BenchResult[]> {
  const { app, browser, page, close } = await openWindow("guide", calm);
  try {
    // React looks for the hook when its code loads, so the script must be registered before the
    // reload.
    await page.addInitScript(countCommits);
    await page.reload();
    await page.waitForLoadState("networkidle");
    const elsewhere = await measureStorm(app, browser, page);
    await page.getByRole("button", { name: "Dashboard" }).click();
    await page.waitForLoadState("networkidle");
    const dashboard = await measureStorm(app, browser, page);
    await page.getByRole("button", { name: "Bot positions" }).click();
    // The count in the tab's label shows that all 500 positions have arrived before the storm on
    // the table begins.
    await page.getByRole("tab", { name: `Open (${POSITIONS})` }).waitFor();
    const table = await measureStorm(app, browser, page);
    // Commits are divided by the length of the storm: 80 in 10 seconds give 8, the highest figure
    // that passes for the dashboard.
    return [
      {
        name: "Renderings a second of a page with positions",
        value: dashboard.commits / SECONDS,
        limit: 8,
        mustBe: "below",
      },
      {
        name: "Renderings a second of a page without",
        value: elsewhere.commits / SECONDS,
        limit: 0.5,
        mustBe: "below",
      },
      {
        name: "Longest task under position updates",
        value: dashboard.longestTaskMs,
        limit: 100,
        mustBe: "below",
        unit: "ms",
      },
      {
        name: `Longest task of Bot positions with ${POSITIONS} rows under updates`,
        value: table.longestTaskMs,
        limit: 100,
        mustBe: "below",
        unit: "ms",
      },
    ];
  } finally {
    await close();
  }
}

/** Counts React's commits through a fake developer tools hook. */
function countCommits(): void {
  // This runs in the page from its source text, so it can use nothing from the module around it.
  window.commits = 0;
  Object.assign(window, {
    __REACT_DEVTOOLS_GLOBAL_HOOK__: {
      supportsFiber: true,
      // React takes the returned number as the id of its renderer.
      inject: () => 1,
      onCommitFiberRoot: () => {
        window.commits += 1;
      },
      onCommitFiberUnmount() {},
    },
  });
}

async function measureStorm(app: RunningApp, browser: Browser, page: Page) {
  const commitsBefore = await page.evaluate(() => window.commits);
  const longestTaskMs = await measureLongestTask(browser, page, async () => {
    // Update 1 is due after 1 ms and the last of the 10,000 after 9999 ms, so the stream just fits
    // the wait of 10 seconds.
    app.setScenario({
      ...calm,
      events: updates.map((data, index) => ({
        afterMs: (index * 1000) / UPDATES_PER_SEC,
        name: "position:update",
        data,
      })),
    });
    await page.waitForTimeout(SECONDS * 1000);
  });
  // Goes back to the scenario without events before the next page is opened.
  app.setScenario(calm);
  return {
    commits: (await page.evaluate(() => window.commits)) - commitsBefore,
    longestTaskMs,
  };
}
