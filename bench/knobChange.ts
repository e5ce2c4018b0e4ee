import type { BenchResult } from "./benchResult";
import { openWindow } from "./openWindow";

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

/** React keeps an element's props on its node, and replaces them whenever it renders that element. */
function watchRenders() {
  const propsOf = (node: Element) =>
    Object.entries(node).find(([key]) => key.startsWith("__reactProps"))?.[1];
  const before = new Map([...document.querySelectorAll("main *")].map((node) => [node, propsOf(node)]));
  return () => {
    const rendered = [...before.keys()].filter(
      (node) => !node.isConnected || propsOf(node) !== before.get(node),
    );
    // The switch of the rule set is no row of a grid.
    const rows = rendered.filter((node) =>
      node.matches(".tavrek-knob, section.tavrek-card > .tavrek-toggle"),
    );
    return { rows: rows.length, share: rendered.length / before.size };
  };
}
