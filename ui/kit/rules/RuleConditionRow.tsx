/*
 * Edits one condition of a rule through two selects and a number input. The row keeps no state: it
 * shows what the rule holds and hands each edit to onChange as a change of a single property. A
 * new choice in a select therefore stays only once the parent passes the updated rule back.
 */
import { X } from "lucide-react";
import { type EntryRule, type RuleOperator, ruleOperators } from "#model/config/entryRule";
import { InlineNumberInput } from "../fields/InlineNumberInput";
import { IconButton } from "../IconButton";

/**
 * The key is what a rule stores in its field property, and the label is only shown.
 */
export interface RuleField {
  key: string;
  label: string;
  /** The value a new condition starts with. */
  dflt: number;
}

interface RuleConditionRowProps {
  rule: EntryRule;
  fields: readonly RuleField[];
  onChange: (change: Partial<EntryRule>) => Promise<unknown>;
  onRemove: () => void;
}

export function RuleConditionRow({ rule, fields, onChange, onRemove }: RuleConditionRowProps) {
  // A rule may name a field that isn't on offer. It then gets an extra option under its raw name,
  // since the select would otherwise have no option that matches its value.
  const isFieldKnown = fields.some(({ key }) => key === rule.field);
  return (
    <div className="tavrek-rule">
      <select
        className="tavrek-input"
        aria-label="Signal"
        value={rule.field}
        onChange={(event) => onChange({ field: event.target.value })}
      >
        {!isFieldKnown && <option value={rule.field}>{rule.field}</option>}
        {fields.map(({ key, label }) => (
          <option key={key} value={key}>
            {label}
          </option>
        ))}
      </select>
      <select
        className="tavrek-input tavrek-num"
        aria-label="Comparison"
        value={rule.op}
        onChange={(event) => onChange({ op: event.target.value as RuleOperator })}
      >
        {ruleOperators.map((operator) => (
          <option key={operator}>{operator}</option>
        ))}
      </select>
      <InlineNumberInput value={rule.value} onCommit={(value) => onChange({ value })} ariaLabel="Value" />
      <IconButton icon={X} label="Remove condition" onClick={onRemove} />
    </div>
  );
}
