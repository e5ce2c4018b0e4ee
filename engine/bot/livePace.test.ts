import { expect, test } from "vitest";
import { defaultConfig } from "#model/config/appConfig";
import { sumUsd } from "../money/dollars";
import { createManualClock } from "../testing/manualClock";
import { createWorld } from "../world/createWorld";
import { HOUR_MS, MINUTE_MS } from "../world/time";
import { createMainEngine } from "./mainEngine";

/** A newcomer's first hours in Live with the default settings. No other engine runs, so they pass in a moment. */
function startInLive(startAt: number) {
  const clock = createManualClock(startAt);
  const config = { ...defaultConfig, accountMode: "live", enableTrading: true } as const;
  const world = createWorld({ clock, accountFolder: null, pastDays: 0, config, send() {} });
  const engine = world.part(createMainEngine);
  const list = () => world.positions.records().filter(({ filledContracts }) => filledContracts > 0);
  return {
    advance: clock.advance,
    listBlocked: () => engine.status().main.flatMap(({ id, state }) => (state === "ok" ? [] : [id])),
    list,
    paydays: () => list().filter(({ pnlUsd }) => (pnlUsd ?? 0) >= 30).length,
    pnlUsd: () => sumUsd(list(), ({ pnlUsd }) => pnlUsd),
    stakedUsd: () => sumUsd(list(), ({ costUsd }) => costUsd),
  };
}

const firstDays = Array.from({ length: 8 }, (_, month) => Date.UTC(2026, month, 4 + month, 2 * month));

test("in Live it has paydays to show and trades for hours, but promises no profit", () => {
  const days = firstDays.map(startInLive);
  for (const day of days) {
    day.advance(MINUTE_MS / 2);
    expect(day.list().length).toBeGreaterThan(0);
    day.advance(MINUTE_MS / 2);
    expect(day.list()).toHaveLength(3);
    day.advance(29 * MINUTE_MS);
    expect(day.paydays()).toBeGreaterThan(0);
    expect(Math.abs(day.pnlUsd())).toBeLessThan(100);
    day.advance(HOUR_MS);
    expect(day.listBlocked()).toEqual([]);
    day.advance(2 * HOUR_MS);
    expect(day.listBlocked()).toEqual(["dailyCap"]);
    expect(day.paydays()).toBeGreaterThan(4);
  }
  const stakedUsd = sumUsd(days, (day) => day.stakedUsd());
  const pnlUsd = sumUsd(days, (day) => day.pnlUsd());
  expect(Math.abs(pnlUsd)).toBeLessThan(0.05 * stakedUsd);
}, 60_000);
