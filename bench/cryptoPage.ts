import { showPage } from "#e2e/harness/walkPages";
import type { BenchResult } from "./benchResult";
import { openWindow } from "./openWindow";
import { watchRenders } from "./watchRenders";

/** Which of the Crypto page's advanced settings React renders for a poll, and for the change of one. */
export async function benchCryptoPage(): Promise<BenchResult[]> {
  const { page, close } = await openWindow("crypto15m");
  const countRows = async (action: () => Promise<unknown>) => {
    const watch = await page.evaluateHandle(watchRenders);
    await action();
    const { rows, share } = await watch.evaluate((countRendered) => countRendered());
    if (share === 0) throw new Error("Nothing was seen to render");
    return rows;
  };
  try {
    await page.evaluate(() => window.tavrek.state.setUiMode("advanced"));
    await showPage(page, "Crypto");
    await page.getByRole("main").getByRole("tab", { name: "Advanced" }).click();
    await page.getByRole("article").first().waitFor();

    const byPolls = await countRows(() => page.waitForTimeout(5500));
    const byChange = await countRows(async () => {
      await page.getByRole("spinbutton", { name: "Order size" }).fill("12");
      await page.keyboard.press("Enter");
      await page.getByText("12 contracts").waitFor();
    });
    return [
      { name: "Crypto settings rendered by two polls", value: byPolls, limit: 0, mustBe: "below" },
      { name: "Crypto settings rendered when one changes", value: byChange, limit: 1, mustBe: "below" },
    ];
  } finally {
    await close();
  }
}
