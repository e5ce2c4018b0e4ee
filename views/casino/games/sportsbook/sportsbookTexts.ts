/*
 * Turns prices and times into the short texts of the sportsbook, with the shared missing mark
 * where a price or closing time is unknown.
 */
import { missingMark } from "#ui/kit/formatters";

/** 60¢ is −150, 40¢ is +150. */
export function americanOdds(cents: number): string {
  // Needs a price strictly between 0 and 100, as either end would divide by zero on its branch.
  const against = 100 - cents;
  return cents >= 50 ? `−${Math.round((cents / against) * 100)}` : `+${Math.round((against / cents) * 100)}`;
}

/** 55¢, 55.5¢ */
export function ticketCentsText(cents: number | null): string {
  return cents === null ? missingMark : `${cents.toFixed(Number.isInteger(cents) ? 0 : 1)}¢`;
}

/** closes 12m, closes 47h, closes 3d, closed */
export function closingText(hoursLeft: number | null): string {
  if (hoursLeft === null) return `closes ${missingMark}`;
  if (hoursLeft <= 0) return "closed";
  if (hoursLeft < 1) return `closes ${Math.max(1, Math.round(hoursLeft * 60))}m`;
  return hoursLeft < 48 ? `closes ${Math.round(hoursLeft)}h` : `closes ${Math.round(hoursLeft / 24)}d`;
}

export function updatedAgoText(at: number | null, now = Date.now()): string {
  if (at === null) return "";
  // A reading time slightly ahead of the clock shows as 0s instead of a negative age.
  const seconds = Math.max(0, Math.round((now - at) / 1000));
  return seconds < 90 ? `updated ${seconds}s ago` : `updated ${Math.round(seconds / 60)}m ago`;
}
