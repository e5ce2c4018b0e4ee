/*
 * Checks that ticks fall on round numbers and on round local times, even when the clocks change.
 * Labels are compared, not positions.
 */
import { expect, it, vi } from "vitest";
import { pickTicks } from "./pickTicks";
import { pickTimeTicks } from "./pickTimeTicks";

const HOUR_SEC = 3600;

// Before the formatters choose their time zone.
vi.hoisted(() => {
  // The expected times hold in this zone, whose clocks skip from 02:00 to 03:00 in one of the
  // cases. Hoisting runs this ahead of the imports.
  process.env.TZ = "America/New_York";
});

it.each([
  { range: [2293, 2428], ticks: ["2310", "2340", "2370", "2400"] },
  { range: [-0.45, 0.31], ticks: ["-0.4", "-0.2", "0", "0.2"] },
  { range: [5, 5], ticks: [] },
] as const)("marks round values of $range", ({ range, ticks }) => {
  // `String` doesn't round, so a stray fraction from adding up steps would show in the label.
  expect(pickTicks(range, String).map(({ label }) => label)).toEqual(ticks);
});

it.each([
  {
    name: "an hour",
    from: "2026-01-05T09:58:00",
    hours: 1,
    ticks: ["10:00", "10:10", "10:20", "10:30", "10:40", "10:50"],
  },
  {
    name: "a day that has just grown by a price",
    from: "2026-01-05T09:10:00",
    hours: 24.01,
    ticks: ["12:00", "16:00", "20:00", "00:00", "04:00", "08:00"],
  },
  {
    name: "the night that skips an hour",
    from: "2026-03-07T23:30:00",
    hours: 6,
    ticks: ["00:00", "01:00", "03:00", "04:00", "05:00", "06:00"],
  },
  {
    name: "a week",
    from: "2026-01-05T09:10:00",
    hours: 168,
    ticks: ["Jan 7 00:00", "Jan 9 00:00", "Jan 11 00:00"],
  },
])("marks round local times of $name", ({ from, hours, ticks }) => {
  // A time without an offset is read as local. The hours are added as elapsed seconds, so six
  // hours from 23:30 end at 06:30 on the night that skips one.
  const fromSec = new Date(from).getTime() / 1000;
  expect(pickTimeTicks([fromSec, fromSec + hours * HOUR_SEC]).map(({ label }) => label)).toEqual(ticks);
});

it("has no ticks for times that nobody could read", () => {
  expect(pickTimeTicks([Number.NaN, Number.NaN])).toEqual([]);
});
