import type { BenchResult } from "./benchResult";
import { openWindow } from "./openWindow";
import { watchRenders } from "./watchRenders";

/** What React renders on the Main Engine page when one of its knobs is changed. */
export async function benchKnobChange(): Promise<BenchResult[]> {
  const { page, close } = await openWindow("main");
  try {
    await page.getByRole("tab", { name: "Advanced" }).click();
    await page.getByRole("navigation").getByRole("button", { name: "Main Engine" }).click();
    const field = page.getByRole("spinbutton", { name: "Hard cap per trade" });
    await field.fill("35");
    const watch = await page.evaluateHandle(watchRenders);
    await field.press("Enter");
    await page.waitForTimeout(500);
    const { rows, share } = await watch.evaluate((countRendered) => countRendered());
    if (rows === 0) throw new Error("Not even the changed knob was seen to render");
    return [
      { name: "Rows of settings rendered when one knob changes", value: rows, limit: 1, mustBe: "below" },
      {
        name: "Elements of its page rendered when one knob changes",
        value: share * 100,
        limit: 10,
        mustBe: "below",
        unit: "%",
      },
    ];
  } finally {
    await close();
  }
}
