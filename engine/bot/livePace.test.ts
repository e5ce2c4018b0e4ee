import { expect, test } from "vitest";
import { startTestWorld } from "../testing/startTestWorld";
import { HOUR_MS, MINUTE_MS } from "../world/time";

test.each([1, 2, 3])(
  "in Live it opens with quick entries and a payday, then trades for hours inside the default limits (seed %i)",
  async (seed) => {
    const startAt = Date.UTC(2026, 2, 4, 5 * seed);
    const config = { enableTrading: true, accountMode: "live" } as const;
    const { world, advance, call } = startTestWorld({ seed, startAt, pastDays: 2, config });
    const listNew = () =>
      world.positions.records().filter(({ createdAt }) => Date.parse(createdAt) >= startAt);
    advance(5 * MINUTE_MS);
    const opening = listNew();
    expect(opening.length).toBeGreaterThanOrEqual(5);
    expect(Math.max(...opening.map(({ pnlUsd }) => pnlUsd ?? 0))).toBeGreaterThan(30);
    advance(2 * HOUR_MS);

    const { main } = await call("tradingStatus", {});
    expect(main.filter(({ state }) => state !== "ok")).toEqual([]);
    const positions = listNew();
    expect(positions.filter(({ status }) => status === "canceled").length).toBeLessThan(2);
    expect(Math.max(...positions.map(({ costUsd }) => costUsd ?? 0))).toBeLessThanOrEqual(50);
    expect(positions.filter(({ pnlUsd }) => (pnlUsd ?? 0) >= 30).length).toBeGreaterThan(15);
    expect(positions.some(({ outcomeCorrect }) => outcomeCorrect === 0)).toBe(true);
  },
);
