interface Retention<Item> {
  /** Every owner has a list of its own, as far as its length goes. */
  ownerOf(item: Item): string;
  /** How many records of each owner stay in any case. */
  length: number;
  /** What is open or of today (UTC), and so is needed for a figure or a limit: it is never dropped. */
  isNeeded(item: Item): boolean;
}

/** Splits records, oldest first, into those that stay and those whose time has come. */
export function dropOldest<Item>(
  items: readonly Item[],
  { ownerOf, length, isNeeded }: Retention<Item>,
): { kept: readonly Item[]; dropped: readonly Item[] } {
  if (items.length <= length) return { kept: items, dropped: [] };
  const counts = new Map<string, number>();
  const [kept, dropped]: [Item[], Item[]] = [[], []];
  for (const item of items.toReversed()) {
    const owner = ownerOf(item);
    const count = (counts.get(owner) ?? 0) + 1;
    counts.set(owner, count);
    (count <= length || isNeeded(item) ? kept : dropped).push(item);
  }
  return { kept: kept.reverse(), dropped: dropped.reverse() };
}
