import { mock } from "node:test";
import { AppStore } from "#ui/shell/store/appStore";
import { FakeBridge } from "#ui/shell/testing/fakeBridge";
import type { BenchResult } from "./benchResult";
import { makePositionUpdates } from "./makePositionUpdates";
import { median } from "./median";

const SECONDS = 10;
const UPDATES_PER_SEC = 1000;
const POSITIONS = 500;
const ROUNDS = 9;

/** The app store under a burst of position updates, on a simulated clock. */
export async function benchAppStore(): Promise<BenchResult[]> {
  const updates = makePositionUpdates(SECONDS * UPDATES_PER_SEC, POSITIONS);
  const lines = updates.map((update) => JSON.stringify(update));
  const host = new FakeBridge({ data: { positions: async () => updates.slice(0, POSITIONS) } });
  const page = Object.assign(new EventTarget(), { visibilityState: "visible" });
  Object.assign(globalThis, {
    window: Object.assign(new EventTarget(), { tavrek: host.tavrek }),
    document: page,
  });
  mock.timers.enable({ apis: ["setTimeout", "setInterval"] });
  const store = new AppStore();
  try {
    store.start();
    await new Promise(setImmediate);

    let rebuilds = 0;
    store.subscribe(() => {
      rebuilds += 1;
    });
    const storeTimes: number[] = [];
    const parseTimes: number[] = [];
    for (let round = 0; round < ROUNDS; round++) {
      storeTimes.push(
        measureMs(() => {
          for (const update of updates) {
            host.push("data", "onPosition", update);
            mock.timers.tick(1000 / UPDATES_PER_SEC);
          }
        }),
      );
      parseTimes.push(measureMs(() => lines.map((line) => JSON.parse(line))));
    }
    return [
      {
        name: "Position lists built a second, at 1,000 updates a second",
        value: rebuilds / ROUNDS / SECONDS,
        limit: 7,
        mustBe: "below",
      },
      {
        name: "The pages' store under position updates, times their bare parsing",
        value: median(storeTimes) / median(parseTimes),
        limit: 1,
        mustBe: "below",
      },
    ];
  } finally {
    store.stop();
    mock.timers.reset();
    Reflect.deleteProperty(globalThis, "window");
    Reflect.deleteProperty(globalThis, "document");
  }
}

function measureMs(work: () => unknown): number {
  const start = performance.now();
  work();
  return performance.now() - start;
}
