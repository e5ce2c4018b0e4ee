/*
 * Turns chip amounts, counts and ages into the short strings that the casino's canvases show.
 */
import { formatUsdShort, signOf } from "../../kit/hud/hudFormatters";

const grouped = new Intl.NumberFormat("en-US");

export function formatChips(chips: number): string {
  // `|| 0` makes a plain 0 of NaN, and of the −0 that rounding gives for −0.4.
  return grouped.format(Math.round(chips) || 0);
}

export function signedChips(chips: number): string {
  return signOf(chips) + formatChips(Math.abs(chips));
}

/** 950, 4.2K, 38K, 1.5M. */
export function compactCount(count: number): string {
  return formatUsdShort(count).slice(1);
}

export function signedCompact(count: number): string {
  return signOf(count) + compactCount(Math.abs(count));
}

export function agoText(ageMs: number): string {
  const seconds = Math.max(0, Math.round(ageMs / 1000));
  return seconds < 60 ? `${seconds}s ago` : `${Math.round(seconds / 60)}m ago`;
}
