/** A whole number from 1 to `max`; the fallback stands for 0 and for what is no number. */
export function readLimit(value: unknown, fallback: number, max: number): number {
  return Math.min(Math.max(Math.floor(Number(value) || fallback), 1), max);
}
