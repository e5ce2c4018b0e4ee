/*
 * Floods the Logs page through a scripted engine scenario while the browser traces, then traces
 * again while the full log is left and reopened. Both figures are the longest main-thread task in
 * milliseconds. The second measurement depends on the first, whose lines it needs in the log.
 */
import type { BenchResult } from "./benchResult";
import { measureLongestTask } from "./longestTask";
import { openWindow } from "./openWindow";

const SECONDS = 10;
const LINES_PER_SEC = 500;
const LINE_TEXT = "Whale scan: 318 markets read, 4 large orders, 1 signal above the gates";

/** The cost of a flood of lines on the Logs page, and of opening it on a full log. */
export async function benchLogStorm(): Promise<BenchResult[]> {
  const { app, browser, page, close } = await openWindow("guide");
  try {
    const showPage = (name: string) => page.getByRole("navigation").getByRole("button", { name }).click();
    await page.getByRole("tab", { name: "Advanced" }).click();
    await showPage("Logs");
    await page.getByRole("log").waitFor();
    const count = SECONDS * LINES_PER_SEC;
    const longestTaskMs = await measureLongestTask(browser, page, async () => {
      app.setScenario({ rhythm: false, logLines: { text: LINE_TEXT, count, perSec: LINES_PER_SEC } });
      await page.waitForTimeout(SECONDS * 1000);
    });
    // The trace may end before the last line is drawn. With 10 seconds at 500 lines a second, this
    // waits for the line that ends in #5000, so the second measurement begins on a full log.
    await page.getByText(`${LINE_TEXT} #${count}`).waitFor();
    const openingMs = await measureLongestTask(browser, page, async () => {
      await showPage("Signals");
      await showPage("Logs");
      await page.waitForTimeout(1000);
    });
    const limit = { limit: 100, mustBe: "below", unit: "ms" } as const;
    return [
      { name: `Longest task of Logs under ${LINES_PER_SEC} lines a second`, value: longestTaskMs, ...limit },
      { name: "Longest task while a full log opens", value: openingMs, ...limit },
    ];
  } finally {
    await close();
  }
}
