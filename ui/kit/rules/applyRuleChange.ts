import type { EntryRule } from "#model/config/entryRule";

/**
 * Changes one row of a rule list, or removes it when `change` is null. The user saw the row at `index` of
 * `shown`; earlier changes may have moved it in the newest list since.
 */
export function applyRuleChange(
  newest: readonly EntryRule[],
  shown: readonly EntryRule[],
  index: number,
  change: Partial<EntryRule> | null,
): EntryRule[] {
  const target = newest.length === shown.length ? index : findRule(newest, shown[index], index);
  return newest.flatMap((rule, at) => {
    if (at !== target) return [rule];
    return change ? [{ ...rule, ...change }] : [];
  });
}

function findRule(rules: readonly EntryRule[], wanted: EntryRule | undefined, index: number): number {
  const isWanted = (rule?: EntryRule) =>
    rule?.field === wanted?.field && rule?.op === wanted?.op && rule?.value === wanted?.value;
  return isWanted(rules[index]) ? index : rules.findIndex(isWanted);
}
