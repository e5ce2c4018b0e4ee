import type { EntryRule } from "#model/config/entryRule";

/** A figure that nobody knows meets no rule. */
export function meetsRule({ op, value }: EntryRule, figure: number | undefined): boolean {
  if (figure === undefined) return false;
  const results = { ">=": figure >= value, "<=": figure <= value, ">": figure > value, "<": figure < value };
  return results[op];
}
