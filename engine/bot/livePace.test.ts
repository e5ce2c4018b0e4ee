import { expect, test } from "vitest";
import { startTestWorld } from "../testing/startTestWorld";
import { HOUR_MS } from "../world/time";

test.each([1, 2, 3])(
  "in Live it trades for hours inside the default limits, with paydays (seed %i)",
  async (seed) => {
    const startAt = Date.UTC(2026, 2, 4, 5 * seed);
    const config = { enableTrading: true, accountMode: "live" } as const;
    const { world, advance, call } = startTestWorld({ seed, startAt, pastDays: 2, config });
    advance(2 * HOUR_MS);

    const { main } = await call("tradingStatus", {});
    expect(main.filter(({ state }) => state !== "ok")).toEqual([]);
    const positions = world.positions.records().filter(({ createdAt }) => Date.parse(createdAt) >= startAt);
    expect(positions.filter(({ status }) => status === "canceled").length).toBeLessThan(2);
    expect(Math.max(...positions.map(({ costUsd }) => costUsd ?? 0))).toBeLessThanOrEqual(50);
    expect(positions.filter(({ pnlUsd }) => (pnlUsd ?? 0) >= 30).length).toBeGreaterThan(15);
    expect(positions.some(({ outcomeCorrect }) => outcomeCorrect === 0)).toBe(true);
  },
);
