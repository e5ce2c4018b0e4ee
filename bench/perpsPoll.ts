/*
 * Opens the advanced view of the Perps page, takes a snapshot of its elements in the browser,
 * waits through the polls and asks which elements were rendered since.
 */
import type { BenchResult } from "./benchResult";
import { openWindow } from "./openWindow";
import { watchRenders } from "./watchRenders";

/** Two polls and a little more. */
const WATCH_MS = 6000;

/** What React renders of the Perps page's forms while its figures are polled. */
export async function benchPerpsPoll(): Promise<BenchResult> {
  const { page, close } = await openWindow("perps");
  try {
    await page.getByRole("tab", { name: "Advanced" }).first().click();
    await page.getByRole("navigation").getByRole("button", { name: "Perps" }).click();
    await page.getByRole("main").getByRole("tab", { name: "Advanced" }).click();
    await page.getByRole("heading", { name: "Market board" }).waitFor();
    await page.getByRole("heading", { name: "Backtest" }).waitFor();
    // The handle keeps the function returned by watchRenders in the page, together with its
    // snapshot. The headings are awaited first, because elements added later aren't in the
    // snapshot.
    const watch = await page.evaluateHandle(watchRenders);
    await page.waitForTimeout(WATCH_MS);
    const { rows, share } = await watch.evaluate((countRendered) => countRendered());
    // Zero rows is the result that passes, but a page where nothing was polled would give it too.
    // A share above 0 shows that something in main did render.
    if (share === 0) throw new Error("No poll was seen to render");
    return { name: "Fields rendered by a poll of the Perps page", value: rows, limit: 0, mustBe: "below" };
  } finally {
    await close();
  }
}
