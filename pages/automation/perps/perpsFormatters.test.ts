/*
 * Pins the text the four number formatters write at their edges: where the unit or the count of
 * decimals changes, at zero, when rounding, and for null and NaN.
 */
import { expect, it } from "vitest";
import { formatLargeUsd, formatPerpsPrice, formatSignedNumber, formatVolumeUsd } from "./perpsFormatters";

// -0.04 is below zero and so gets no plus, but once rounded it must not keep a minus either.
it.each([
  [formatVolumeUsd, 999.4, "$999"],
  [formatVolumeUsd, 1000, "$1.0k"],
  [formatVolumeUsd, 2.4e9, "$2400.00M"],
  [formatLargeUsd, 2.4e9, "$2.40B"],
  [formatLargeUsd, 1_840_000, "$1.84M"],
  [formatLargeUsd, null, "—"],
  [formatPerpsPrice, 64_210.54, "64,210.5"],
  [formatPerpsPrice, 12.3456, "12.346"],
  [formatPerpsPrice, -1.23456, "-1.2346"],
  [formatPerpsPrice, 0.1234567, "0.123457"],
  [formatSignedNumber, 0, "+0.0"],
  [formatSignedNumber, -2.96, "-3.0"],
  [formatSignedNumber, -0.04, "0.0"],
  [formatSignedNumber, Number.NaN, "—"],
])("%o writes %d as %s", (format, value, text) => {
  expect(format(value)).toBe(text);
});
