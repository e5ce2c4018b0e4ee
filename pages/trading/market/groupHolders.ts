/*
 * Sorts a flat list of holders into one group per outcome, ordered by outcome index.
 */
import type { TopHolder } from "#model/engine/venueData";

export interface HolderGroup {
  outcomeIndex: number;
  /** The largest ones, in the order of the reply. */
  holders: TopHolder[];
}

const SHOWN_OF_EACH = 5;

export function groupHolders(holders: readonly TopHolder[]): HolderGroup[] {
  const groups = new Map<number, TopHolder[]>();
  for (const holder of holders) {
    // A missing index counts as outcome 0.
    const outcomeIndex = holder.outcomeIndex ?? 0;
    groups.set(outcomeIndex, [...(groups.get(outcomeIndex) ?? []), holder]);
  }
  // Each group keeps its first five, so the input must list larger holders first.
  return [...groups]
    .map(([outcomeIndex, all]) => ({ outcomeIndex, holders: all.slice(0, SHOWN_OF_EACH) }))
    .sort((a, b) => a.outcomeIndex - b.outcomeIndex);
}
