/*
 * Draws the same charts again as time passes and checks that points once shown keep their figures.
 * It covers the account's worth, two profit charts and the price histories of a sample of markets.
 */
import { expect, test } from "vitest";
import { startTestWorld } from "../testing/startTestWorld";
import { MINUTE_MS } from "./time";

/**
 * A null figure is a gap in the chart.
 */
type Point = readonly [atSec: number, figure: number | null];

test("charts that are drawn again keep their past, and thin markets their gaps", async () => {
  const { world, call, advance } = startTestWorld();
  const markets = world.markets.listOpen().filter((_, index) => index % 5 === 0);

  async function drawCharts(): Promise<Point[][]> {
    const worth = await call("pnlSeries", { sinceHours: 24 });
    const charts = [worth.map(({ at, totalUsd }): Point => [Date.parse(at) / 1000, totalUsd ?? null])];
    for (const interval of ["1d", "1w"] as const) {
      const pnl = await call("dataUserPnl", { interval });
      charts.push((pnl.ok && pnl.series) || expect.fail());
    }
    for (const { conditionId } of markets) {
      const { points } = await call("terminalHistory", { conditionId, side: "yes", interval: "max" });
      charts.push(points.map(({ t, p }) => [t, p]));
    }
    // The ends move on.
    return charts.map((points) => points.slice(1, -1));
  }

  let before = await drawCharts();
  // Makes sure that the sample contains gaps; otherwise the rounds below would not test them.
  expect(before.flat().some(([, figure]) => figure === null)).toBe(true);
  for (let round = 0; round < 5; round += 1) {
    advance(9 * MINUTE_MS);
    const after = await drawCharts();
    for (const [chart, points] of after.entries()) {
      const known = new Map(before[chart]);
      // Points later than the last known one are new and have nothing to be compared with.
      const past = points.filter(([atSec]) => atSec <= Math.max(...known.keys()));
      // A point that appears between known ones finds undefined in the map and fails, just as a
      // changed figure does.
      expect(past).toEqual(past.map(([atSec]) => [atSec, known.get(atSec)]));
    }
    before = after;
  }
});
