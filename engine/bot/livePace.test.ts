/*
 * Runs the main engine in Live on manual clocks, in 40 separate worlds, and checks its pace and
 * results over all of them. The bounds are statistical, since single sessions may win or lose. A
 * change to the signals, the sizes or the pauses can therefore move these numbers.
 */
import { expect, test } from "vitest";
import { defaultConfig } from "#model/config/appConfig";
import { sumUsd } from "../money/dollars";
import { createManualClock } from "../testing/manualClock";
import { createWorld } from "../world/createWorld";
import { DAY_MS, HOUR_MS, MINUTE_MS } from "../world/time";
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
    // A payday is a position that brought in at least $30; one without a result yet counts as 0.
    paydays: () => list().filter(({ pnlUsd }) => (pnlUsd ?? 0) >= 30).length,
    pnlUsd: () => sumUsd(list(), ({ pnlUsd }) => pnlUsd),
    stakedUsd: () => sumUsd(list(), ({ costUsd }) => costUsd),
  };
}

// Each start is 5 hours later in the day than the one before, so 40 sessions cover every hour of
// the day.
test("in Live it trades at once and for hours, and has paydays to show, but chance decides the result", () => {
  // One a week, at all hours.
  const sessions = Array.from({ length: 40 }, (_, week) =>
    startInLive(Date.UTC(2026, 0, 4) + week * (7 * DAY_MS + 5 * HOUR_MS)),
  );
  const advance = (minutes: number) => {
    for (const session of sessions) session.advance(minutes * MINUTE_MS);
  };
  advance(0.5);
  expect(sessions.every((session) => session.list().length > 0)).toBe(true);
  // After one minute the three opening entries are made, and the pause between entries holds back
  // a fourth.
  advance(0.5);
  expect(sessions.every((session) => session.list().length === 3)).toBe(true);
  // These steps add up, so the checks fall at 5, 15 and 30 minutes. Each time 11 to 29 of the 40
  // sessions must be in profit.
  for (const minutes of [4, 10, 15]) {
    advance(minutes);
    const inProfit = sessions.filter((session) => session.pnlUsd() > 0);
    expect(inProfit.length).toBeGreaterThan(10);
    expect(inProfit.length).toBeLessThan(30);
  }
  expect(sessions.filter((session) => session.paydays() > 0).length).toBeGreaterThan(36);
  expect(sessions.flatMap((session) => session.listBlocked())).toEqual([]);

  // These eight start at 0, 5, 10, 15, 20, 1, 6 and 11 o'clock UTC. They end 3.5 hours later, the
  // latest at 23:30, so no midnight resets the count of the day's entries before the cap is
  // checked.
  const days = sessions.slice(0, 8);
  for (const day of days) {
    day.advance(HOUR_MS);
    expect(day.listBlocked()).toEqual([]);
    day.advance(2 * HOUR_MS);
    expect(day.listBlocked()).toEqual(["dailyCap"]);
    expect(day.paydays()).toBeGreaterThan(3);
  }
  // Wins and losses must nearly cancel out: over $10,000 staked, the sum has to stay within $500
  // either way.
  const stakedUsd = sumUsd(days, (day) => day.stakedUsd());
  const pnlUsd = sumUsd(days, (day) => day.pnlUsd());
  expect(Math.abs(pnlUsd)).toBeLessThan(0.05 * stakedUsd);
}, 60_000);
