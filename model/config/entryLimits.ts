import type { EntryRule } from "./entryRule";

/** A bound that every entry has to keep: a custom rule, or a setting, with its page's name where it limits a price. */
export type EntryLimit = EntryRule & { name?: string };

/** Which limits no entry can keep together, in words; null when there are none. */
export function findConflict(limits: readonly EntryLimit[]): string | null {
  for (const low of limits.filter(isLower)) {
    const high = limits.find((other) => other.field === low.field && !isLower(other) && isAbove(low, other));
    if (!high) continue;
    return low.name && high.name
      ? `${low.name} is above ${high.name}, so no price fits`
      : "no entry can meet all of your conditions";
  }
  return null;
}

/** What an entry has at least in this figure, and `least` where no limit says more. */
export function lowestAllowed(limits: readonly EntryLimit[], field: string, least: number): number {
  return Math.max(
    least,
    ...limits.filter((limit) => limit.field === field && isLower(limit)).map(({ value }) => value),
  );
}

function isLower({ op }: EntryRule): boolean {
  return op === ">=" || op === ">";
}

function isAbove(low: EntryRule, high: EntryRule): boolean {
  return low.value > high.value || (low.value === high.value && (low.op === ">" || high.op === "<"));
}
