export const ruleOperators = [">=", "<=", ">", "<"] as const;

type RuleOperator = (typeof ruleOperators)[number];

/** One condition of a custom entry rule set; every condition of a set must pass. */
export interface EntryRule {
  /** Name of the engine's signal that is tested. */
  field: string;
  op: RuleOperator;
  value: number;
}
