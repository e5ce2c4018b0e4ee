import type { Maybe } from "#model/engine/maybe";

/** ISO text or milliseconds since the epoch. */
export type Time = string | number | null | undefined;

export const missingMark = "—";

const HOUR_SEC = 3600;
const DAY_SEC = 86_400;

const dateTimeFormat = createDateFormat({
  year: "numeric",
  month: "short",
  day: "2-digit",
  hour: "2-digit",
  minute: "2-digit",
});
const timeFormat = createDateFormat({
  hour: "2-digit",
  minute: "2-digit",
  second: "2-digit",
});
/** Hebrew, Arabic and their neighbours, with their digits and the mark that stands for such a letter. */
const RIGHT_TO_LEFT = /[\u0590-\u08ff\u200f]/;
const numberFormats = new Map<string, Intl.NumberFormat>();

/**
 * Dates as the user's system writes them. Sets the format up at its first use: the first one of a page takes tens of
 * milliseconds, which would delay the start.
 */
export function createDateFormat(options: Intl.DateTimeFormatOptions): Pick<Intl.DateTimeFormat, "format"> {
  let formatter: Intl.DateTimeFormat | undefined;
  return {
    format(date) {
      formatter ??= new Intl.DateTimeFormat(undefined, options);
      return isolate(formatter.format(date));
    },
  };
}

/** Whatever else an engine sends in place of a number is none. */
export function isMissing(value: Maybe<number>): value is null | undefined {
  return typeof value !== "number" || Number.isNaN(value);
}

/** For a count that is only mentioned when there is something to count. */
export function isPositive(value: Maybe<number>): value is number {
  return !isMissing(value) && value > 0;
}

/** With cents below $1,000, with as many decimals as needed above: $12.30, -$5.00, $1,234.5. */
export function formatUsd(value: Maybe<number>, options?: { sign?: boolean }): string {
  if (isMissing(value)) return missingMark;
  const amount = Math.abs(value);
  const plus = options?.sign && value > 0 ? "+" : "";
  return `${value < 0 ? "-" : plus}$${amount >= 1000 ? formatGrouped(amount, 0, 2) : amount.toFixed(2)}`;
}

/** A result: +$12.30, $0.00, -$1,234.5 */
export function formatPnlUsd(value: Maybe<number>): string {
  return formatUsd(value, { sign: true });
}

/** Takes 3.2 for 3.2 %, and always shows a sign. */
export function formatPct(value: Maybe<number>, decimals = 1): string {
  if (isMissing(value)) return missingMark;
  return `${value >= 0 ? "+" : ""}${value.toFixed(decimals)}%`;
}

/** As `formatPct`, but a small loss reads -0.04% or, below that, 0.0%: never -0.0%. */
export function formatRoi(value: Maybe<number>, decimals = 1): string {
  if (isMissing(value) || value >= 0 || value <= -0.05) return formatPct(value, decimals);
  return value <= -0.005 ? formatPct(value, 2) : `${(0).toFixed(decimals)}%`;
}

export function formatCents(cents: Maybe<number>): string {
  return isMissing(cents) ? missingMark : `${Math.round(cents)}¢`;
}

export function formatNumber(value: Maybe<number>, decimals = 0): string {
  return isMissing(value) ? missingMark : formatGrouped(value, decimals, decimals);
}

export function formatDateTime(time: Time): string {
  if (!time) return missingMark;
  const date = new Date(time);
  return isValid(date) ? dateTimeFormat.format(date) : String(time);
}

export function formatTime(time: Time): string {
  if (!time) return missingMark;
  const date = new Date(time);
  return isValid(date) ? timeFormat.format(date) : String(time).slice(11, 19);
}

/** How long ago a time was, rounded down: 59s ago, 3h ago. */
export function formatAgo(time: Time): string {
  if (!time) return missingMark;
  const date = new Date(time);
  if (!isValid(date)) return String(time);
  const sec = Math.max(0, Date.now() - date.getTime()) / 1000;
  if (sec < 60) return `${Math.floor(sec)}s ago`;
  if (sec < HOUR_SEC) return `${Math.floor(sec / 60)}m ago`;
  if (sec < DAY_SEC) return `${Math.floor(sec / HOUR_SEC)}h ago`;
  return `${Math.floor(sec / DAY_SEC)}d ago`;
}

/** 1/5 9:04 */
export function formatShortDateTime(time: Time): string {
  if (!time) return missingMark;
  const date = new Date(time);
  if (!isValid(date)) return String(time).slice(0, 16);
  const minutes = String(date.getMinutes()).padStart(2, "0");
  return `${date.getMonth() + 1}/${date.getDate()} ${date.getHours()}:${minutes}`;
}

/** As many decimals as there are, at most three: 1,200, 12.5 */
export function formatContracts(size: Maybe<number>): string {
  if (isMissing(size)) return missingMark;
  return formatGrouped(size, 0, 3);
}

/** 12.3¢ */
export function formatCents1(cents: Maybe<number>): string {
  if (isMissing(cents)) return missingMark;
  return `${cents.toFixed(1)}¢`;
}

/** As many decimals as there are, at most two: 12.5¢, 12¢. */
export function formatCentsExact(cents: Maybe<number>): string {
  if (isMissing(cents)) return missingMark;
  return `${cents.toFixed(2).replace(/\.?0+$/, "")}¢`;
}

/** $950.00, $1.2K, $1.84M */
export function formatUsdCompact(usd: Maybe<number>): string {
  if (isMissing(usd)) return missingMark;
  const amount = Math.abs(usd);
  const minus = usd < 0 ? "-" : "";
  if (amount >= 1_000_000) return `${minus}$${(amount / 1_000_000).toFixed(2)}M`;
  if (amount >= 1000) return `${minus}$${(amount / 1000).toFixed(1)}K`;
  return `${minus}$${amount.toFixed(2)}`;
}

/** -$1,234.50 */
export function formatUsdGrouped(usd: Maybe<number>): string {
  if (isMissing(usd)) return missingMark;
  return `${usd < 0 ? "-" : ""}$${formatGrouped(Math.abs(usd), 2, 2)}`;
}

/** +$7.00 */
export function formatUsdSigned(usd: Maybe<number>): string {
  if (isMissing(usd)) return missingMark;
  return `${usd < 0 ? "-" : "+"}$${Math.abs(usd).toFixed(2)}`;
}

/** The time left until a market closes, or since it closed: 47.9h, 3d, 6h ago. */
export function formatHoursToClose(hours: Maybe<number>): string {
  if (isMissing(hours)) return missingMark;
  const distance = Math.abs(hours);
  const ago = hours < 0 ? " ago" : "";
  if (distance < 1) return `${Math.max(1, Math.round(distance * 60))}m${ago}`;
  if (distance < 48) return `${distance.toFixed(ago ? 0 : 1)}h${ago}`;
  return `${(distance / 24).toFixed(0)}d${ago}`;
}

/** Always this many decimals. What rounds to zero has no minus: -1.2, 0.0 */
export function formatFixed(value: Maybe<number>, decimals = 1): string {
  return isMissing(value) ? missingMark : value.toFixed(decimals).replace(/^-(?=[0.]*$)/, "");
}

/** With thousands separators: 1,234.5 */
export function formatGrouped(value: number, minDecimals: number, maxDecimals: number): string {
  const key = `${minDecimals}-${maxDecimals}`;
  let format = numberFormats.get(key);
  if (!format) {
    // Beside 99.9¢, the 78.908 that a German locale makes of 78908 would read as a fraction.
    format = new Intl.NumberFormat("en-US", {
      minimumFractionDigits: minDecimals,
      maximumFractionDigits: maxDecimals,
      // None for what rounds to zero.
      signDisplay: "negative",
    });
    numberFormats.set(key, format);
  }
  return format.format(value);
}

/** Keeps a date that runs from right to left from mixing its digits with those of the English text around it. */
function isolate(text: string): string {
  return RIGHT_TO_LEFT.test(text) ? `\u2068${text}\u2069` : text;
}

function isValid(date: Date): boolean {
  return !Number.isNaN(date.getTime());
}
