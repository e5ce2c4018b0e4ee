export const MAX_HOURS = 168;

const HOUR_MS = 3_600_000;

/** Whole hours since the first sample; the whole week while there is none. */
export function spannedHours(firstAt: string | undefined, nowMs: number): number {
  const hours = (nowMs - Date.parse(firstAt ?? "")) / HOUR_MS;
  return Math.min(MAX_HOURS, Math.floor(hours || MAX_HOURS));
}
