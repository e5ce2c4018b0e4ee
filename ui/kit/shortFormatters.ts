/*
 * Turns figures, times and ids into brief texts. The number formatters leave the digits to
 * formatFixed and formatNumber and add sign, unit or plural around them. One date format, built as
 * the module loads, serves all calls.
 */
import type { Maybe } from "#model/engine/maybe";
import { createDateFormat, formatFixed, formatNumber, isMissing, missingMark } from "./formatters";

const MINUTE_SEC = 60;
const HOUR_SEC = 3600;
const SHORT_ID_LENGTH = 10;

const dateFormat = createDateFormat({ year: "2-digit", month: "short", day: "numeric" });

/** +1.2¢, −0.5¢, 0.0¢ */
export function formatSignedCents(cents: Maybe<number>): string {
  if (isMissing(cents)) return missingMark;
  const figure = formatFixed(cents);
  // The sign follows the rounded figure, not cents: 0.04 rounds to 0.0 and gets no plus.
  const plus = Number(figure) > 0 ? "+" : "";
  return `${plus}${figure.replace("-", "−")}¢`;
}

/** 1 sample, 1,200 samples */
export function formatCount(count: Maybe<number>, noun: string): string {
  return `${formatNumber(count)} ${noun}${count === 1 ? "" : "s"}`;
}

/** Jan 5, 25 */
export function formatDate(time: string | null | undefined): string {
  // Text that is no date gives an invalid Date, on which format would throw a RangeError, so
  // getTime is checked first.
  const date = new Date(time ?? "");
  return Number.isNaN(date.getTime()) ? missingMark : dateFormat.format(date);
}

/** How long ago a time was: 59s, 2m, 3h. */
export function formatAgeShort(timeMs: number): string {
  // A time ahead of the clock counts as 0s. Seconds are cut off, larger units rounded: 59.9 s
  // stays 59s, 90 s becomes 2m.
  const ageSec = Math.max(0, Math.floor((Date.now() - timeMs) / 1000));
  if (ageSec < MINUTE_SEC) return `${ageSec}s`;
  if (ageSec < HOUR_SEC) return `${Math.round(ageSec / MINUTE_SEC)}m`;
  return `${Math.round(ageSec / HOUR_SEC)}h`;
}

/** 1,200 tok */
export function formatTokens(input: Maybe<number>, output: Maybe<number>, isEstimated = false): string {
  const counts = [input, output].filter((count) => Number.isFinite(count)) as number[];
  // Must come before the reduce, which has no start value and throws on an empty list.
  if (counts.length === 0) return missingMark;
  const sum = formatNumber(counts.reduce((total, count) => total + count));
  return isEstimated ? `~${sum} tok (estimated)` : `${sum} tok`;
}

/** A fraction of 1 in per cent. */
export function formatShare(fraction: Maybe<number>, decimals = 0): string {
  return isMissing(fraction) ? missingMark : `${formatFixed(fraction * 100, decimals)}%`;
}

/** A squared error, so four decimals. */
export function formatBrier(value: Maybe<number>): string {
  return isMissing(value) ? missingMark : value.toFixed(4);
}

/** 0x1234…cdef */
export function shortAddress(address: string): string {
  return `${address.slice(0, 6)}…${address.slice(-4)}`;
}

/** Stands in for a market's title. */
export function shortId(id: string | null | undefined): string {
  return id ? `${id.slice(0, SHORT_ID_LENGTH)}…` : missingMark;
}
