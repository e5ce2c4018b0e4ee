/*
 * Draws the switch and the conditions of one rule set from the `config` prop, and turns each edit
 * into a configuration patch. It holds no copy of the rules, so an edit shows for good only once a
 * new `config` comes down. Rows report just the property that changed; the editor merges it into
 * the newest stored list through `applyRuleChange`, not into the list on screen. Switching the set
 * off hides its rules but leaves them stored.
 */
import { X } from "lucide-react";
import type { ReactNode } from "react";
import type { AppConfig, ConfigKeyOf } from "#model/config/appConfig";
import { type EntryRule, ruleOperators } from "#model/config/entryRule";
import { GlassButton } from "#ui/glass/GlassButton";
import { useConfigChange } from "../config/useConfigChange";
import { InlineNumberInput } from "../fields/NumberField";
import { Select } from "../fields/Select";
import { ToggleRow } from "../fields/ToggleRow";
import { IconButton } from "../IconButton";
import { ignoreRepeats } from "../ignoreRepeats";
import { NoticeBox } from "../NoticeBox";
import { applyRuleChange } from "./applyRuleChange";

/**
 * `key` is what a rule stores as its `field`, and `label` is what the drop-down shows. The order
 * counts, since a new condition takes the first entry.
 */
export interface RuleField {
  key: string;
  label: string;
  /** The value a new condition starts with. */
  dflt: number;
}

export interface RuleConditionsEditorProps {
  config: AppConfig;
  fields: readonly RuleField[];
  /** The setting that switches the rule set on, and the one that holds its rules. */
  useRulesKey: ConfigKeyOf<boolean>;
  rulesKey: ConfigKeyOf<EntryRule[]>;
  label: string;
  description?: ReactNode;
  tip?: ReactNode;
}

/** Shows a rule set as it is stored, and stores every change at once. */
export function RuleConditionsEditor({
  config,
  fields,
  useRulesKey,
  rulesKey,
  label,
  description,
  tip,
}: RuleConditionsEditorProps) {
  const changeConfig = useConfigChange();
  const isOn = Boolean(config[useRulesKey]);
  // The list as drawn. Row indexes count in this one, which may lag behind the stored list.
  const rules = config[rulesKey] ?? [];

  // Hands over the drawn list with the newest one, because `index` is only valid in the former.
  // With [A, B] drawn and A removed since, a change to row 1 finds B at place 0 of [B].
  const changeRule = (index: number, change: Partial<EntryRule> | null) =>
    changeConfig((newest) => ({ [rulesKey]: applyRuleChange(newest[rulesKey], rules, index, change) }));
  // Appends to the newest list, so an edit still under way isn't overwritten. Without fields there
  // is nothing to compare, and the click does nothing.
  const addRule = () => {
    const [first] = fields;
    if (!first) return;
    const rule: EntryRule = { field: first.key, op: ">=", value: first.dflt };
    changeConfig((newest) => ({ [rulesKey]: [...newest[rulesKey], rule] }));
  };

  return (
    <div className="tavrek-card">
      <ToggleRow
        checked={isOn}
        onChange={(on) => changeConfig({ [useRulesKey]: on })}
        label={label}
        description={description}
      />
      {isOn && (
        <div className="tavrek-rules">
          {rules.length === 0 && (
            <NoticeBox tone="warn">
              No conditions yet — add at least one (an empty rule-set never trades).
            </NoticeBox>
          )}
          {rules.map((rule, index) => (
            <RuleConditionRow
              // biome-ignore lint/suspicious/noArrayIndexKey: a rule has no other identity
              key={index}
              rule={rule}
              fields={fields}
              onChange={(change) => changeRule(index, change)}
              onRemove={() => changeRule(index, null)}
            />
          ))}
          <GlassButton isSmall onClick={addRule}>
            + Add condition
          </GlassButton>
          {tip && <p className="tavrek-hint">{tip}</p>}
        </div>
      )}
    </div>
  );
}

interface RuleConditionRowProps {
  rule: EntryRule;
  fields: readonly RuleField[];
  /**
   * Carries only the edited property. The promise is that of the stored change, and the number
   * input receives it from `onCommit`.
   */
  onChange: (change: Partial<EntryRule>) => Promise<unknown>;
  onRemove: () => void;
}

const operatorOptions = ruleOperators.map((id) => ({ id, label: id }));

/**
 * Keeps no state of its own. Rows are keyed by index, so after row 0 is removed its controls take
 * over the rule that stood at 1.
 */
function RuleConditionRow({ rule, fields, onChange, onRemove }: RuleConditionRowProps) {
  return (
    <div className="tavrek-rule">
      <Select
        ariaLabel="Signal"
        options={fields.map(({ key, label }) => ({ id: key, label }))}
        value={rule.field}
        onChange={(field) => onChange({ field })}
      />
      <Select
        ariaLabel="Comparison"
        className="tavrek-num"
        options={operatorOptions}
        value={rule.op}
        onChange={(op) => onChange({ op })}
      />
      <InlineNumberInput value={rule.value} onCommit={(value) => onChange({ value })} ariaLabel="Value" />
      {/* A second click would remove the condition that has moved up. */}
      <IconButton icon={X} label="Remove condition" onClick={onRemove} {...ignoreRepeats} />
    </div>
  );
}
