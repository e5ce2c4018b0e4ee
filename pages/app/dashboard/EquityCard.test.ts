/*
 * Checks that part hours are dropped and that both a missing first sample and a long span give 168
 * hours.
 */
import { expect, it } from "vitest";
import { spannedHours } from "./EquityCard";

const now = Date.parse("2026-01-05T10:00:00Z");

it.each([
  [undefined, 168],
  ["2026-01-05T09:30:00Z", 0],
  ["2026-01-05T06:01:00Z", 3],
  ["2025-12-01T00:00:00Z", 168],
])("samples since %s span %i hours", (firstAt, hours) => {
  expect(spannedHours(firstAt, now)).toBe(hours);
});
