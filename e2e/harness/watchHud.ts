import type { Page } from "playwright-core";
import type { SignalRecord } from "#model/engine/ledger";

/** A whale signal of this moment, with an id above any that the engine has given. Each is newer than the one before. */
export function createWhaleSignal(index: number): Partial<SignalRecord> {
  return {
    id: 10 ** 12 + index,
    source: "whale",
    createdAt: new Date(Date.now() + index).toISOString(),
    ticker: `FRESH-${index}`,
    direction: "yes",
    confidence: 85,
    traded: true,
  };
}

/** Returns a function that counts how often the open page's canvases were touched since its last call. */
export async function watchCanvases(page: Page): Promise<() => Promise<number>> {
  const counter = await page.evaluateHandle(() => {
    const counter = { touches: 0 };
    for (const canvas of document.querySelectorAll<HTMLCanvasElement>("main canvas")) {
      const context = canvas.getContext("2d");
      if (!context) continue;
      context.setTransform = new Proxy(context.setTransform, {
        apply(...call) {
          counter.touches += 1;
          return Reflect.apply(...call);
        },
      });
    }
    return counter;
  });
  return () =>
    counter.evaluate((counter) => {
      const { touches } = counter;
      counter.touches = 0;
      return touches;
    });
}
