import type { Maybe } from "#model/engine/maybe";
import { isMissing } from "#ui/kit/formatters";

const PRECISION = 1e6;

/** Missing values count as 0. Rounded, so that 0.3 − 0.1 − 0.2 is no loss and equal sums tie. */
export function sumOf<Item>(items: readonly Item[], read: (item: Item) => Maybe<number>): number {
  const sum = listKnown(items, read).reduce((sum, value) => sum + value, 0);
  return Math.round(sum * PRECISION) / PRECISION || 0;
}

/** Null when there are items and none has the value: 0 would be a claim. */
export function knownSumOf<Item>(items: readonly Item[], read: (item: Item) => Maybe<number>): number | null {
  return items.length > 0 && listKnown(items, read).length === 0 ? null : sumOf(items, read);
}

/** 0 of nothing; null when either side is unknown. */
export function ratio(part: number | null, whole: number | null): number | null {
  if (part === null || whole === null) return null;
  return whole === 0 ? 0 : part / whole;
}

export function percent(part: number | null, whole: number | null): number | null {
  return ratio(part === null ? null : 100 * part, whole);
}

/** The items with the highest and the lowest result; the first in the list wins a tie. */
export function findExtremes<Item>(items: readonly Item[], read: (item: Item) => Maybe<number>) {
  const values = listKnown(items, read);
  const withValue = (value: number) => items.find((item) => read(item) === value);
  return { best: withValue(Math.max(...values)), worst: withValue(Math.min(...values)) };
}

function listKnown<Item>(items: readonly Item[], read: (item: Item) => Maybe<number>): number[] {
  return items.map(read).flatMap((value) => (isMissing(value) ? [] : value));
}
