const SAMPLE_ROWS = 9;

/**
 * By how many places the rows from `firstIndex` on have moved down. The median, since a single row that was updated
 * leaves for the top of the list.
 */
export function findRowShift<Key>(before: readonly Key[], after: readonly Key[], firstIndex: number): number {
  const shifts = before
    .slice(firstIndex, firstIndex + SAMPLE_ROWS)
    .flatMap((key, offset) => (after.includes(key) ? after.indexOf(key) - firstIndex - offset : []))
    .sort((a, b) => a - b);
  return shifts[Math.floor(shifts.length / 2)] ?? 0;
}
