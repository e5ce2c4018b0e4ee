/*
 * Pins the exact text that the formatters give, mostly at the edges where rounding, sign or unit
 * changes. Amounts and durations are checked from tables of formatter, input and result; the times
 * run against a frozen clock, because ages are measured from the current moment.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest";
import {
  formatAgo,
  formatCents,
  formatCents1,
  formatCentsExact,
  formatDateTime,
  formatHoursToClose,
  formatNumber,
  formatPct,
  formatPnlUsd,
  formatRoi,
  formatShortDateTime,
  formatTime,
  formatUsd,
  formatUsdCompact,
  formatUsdGrouped,
  formatUsdSigned,
} from "./formatters";

describe("figures", () => {
  // Units are chosen before rounding: 999.999 is still below 1000, so it takes the ungrouped
  // branch and rounds to "$1000.00", and 999,950 stays in thousands as "$1000.0K". Likewise 47.96
  // hours is under 48 and reads "48.0h", while 60 hours is 2.5 days and rounds to "3d".
  it.each([
    [formatUsd, 12.3, "$12.30"],
    [formatUsd, -5, "-$5.00"],
    [formatUsd, -0.004, "-$0.00"],
    [formatUsd, 999.999, "$1000.00"],
    [formatUsd, 1000, "$1,000"],
    [formatUsd, -1234.567, "-$1,234.57"],
    [formatPct, 0, "+0.0%"],
    [formatPct, -0.04, "-0.0%"],
    [formatRoi, -0.05, "-0.1%"],
    [formatRoi, -0.04, "-0.04%"],
    [formatRoi, -0.004, "0.0%"],
    [(pct: number) => formatRoi(pct, 2), -0.004, "0.00%"],
    [formatCents, 41.5, "42¢"],
    [formatCents, -0.5, "0¢"],
    [formatNumber, 1234.5, "1,235"],
    [formatNumber, -0.4, "0"],
    [formatCents1, 7, "7.0¢"],
    [formatCentsExact, 12, "12¢"],
    [formatCentsExact, 100, "100¢"],
    [formatCentsExact, 12.345, "12.35¢"],
    [formatUsdCompact, 999.996, "$1000.00"],
    [formatUsdCompact, -2500, "-$2.5K"],
    [formatUsdCompact, 999_950, "$1000.0K"],
    [formatUsdCompact, 1_000_000, "$1.00M"],
    [formatUsdGrouped, -1234.5, "-$1,234.50"],
    [formatUsdSigned, 0, "+$0.00"],
    [formatUsdSigned, -1.234, "-$1.23"],
    [formatHoursToClose, 0, "1m"],
    [formatHoursToClose, 0.25, "15m"],
    [formatHoursToClose, 47.96, "48.0h"],
    [formatHoursToClose, 60, "3d"],
    [formatHoursToClose, -0.25, "15m ago"],
    [formatHoursToClose, -5.5, "6h ago"],
    [formatHoursToClose, -48, "2d ago"],
  ])("%o of %d is %s", (format, value, text) => {
    expect(format(value)).toBe(text);
  });

  it("adds a plus only to gains", () => {
    expect([5, 0, -5].map(formatPnlUsd)).toEqual(["+$5.00", "$0.00", "-$5.00"]);
  });

  it("shows missing values as such", () => {
    const formats = [formatUsd, formatPct, formatCents, formatNumber];
    for (const format of formats) {
      const values = [undefined, null, Number.NaN, "12" as never];
      // Each formatter is wrapped, because `map` also passes the index, which `formatPct` and
      // `formatNumber` would take for their decimals. The text "12" counts as missing, since only
      // real numbers are formatted.
      expect(values.map((value) => format(value))).toEqual(["—", "—", "—", "—"]);
    }
  });
});

describe("times", () => {
  // Built from local parts, with month 0 for January, so the expected clock times hold in whatever
  // time zone the tests run.
  const now = new Date(2025, 0, 5, 15, 4, 5).getTime();
  beforeEach(() => vi.useFakeTimers({ now }));
  afterEach(() => vi.useRealTimers());

  it.each([
    [-60, "0s ago"],
    [59.9, "59s ago"],
    [60, "1m ago"],
    [3599, "59m ago"],
    [86_399, "23h ago"],
    [86_400, "1d ago"],
  ])("%d s old is %s", (ageSec, text) => {
    // An age of -60 lies in the future and is clamped to zero.
    expect(formatAgo(now - ageSec * 1000)).toBe(text);
  });

  it("writes local dates and times", () => {
    expect(formatDateTime(now)).toBe("Jan 05, 2025, 03:04 PM");
    // Some versions of the locale data put a narrow no-break space before "PM".
    expect(formatTime(now).replace("\u202f", " ")).toBe("03:04:05 PM");
    expect(formatShortDateTime(now)).toBe("1/5 15:04");
  });

  it("keeps what it can't read as a time, and marks what is missing", () => {
    const broken = "2025-13-45T15:04:05Z";
    const formats = [formatDateTime, formatAgo, formatTime, formatShortDateTime];
    // Month 13 makes the date invalid, so two formatters return the text whole and two cut it by
    // position: characters 11 to 18 for the time, the first 16 for the short form.
    expect(formats.map((format) => format(broken))).toEqual([broken, broken, "15:04:05", "2025-13-45T15:04"]);
    // Zero milliseconds is falsy, so it counts as no time and not as 1970.
    expect(formats.map((format) => format(0))).toEqual(["—", "—", "—", "—"]);
  });
});
