/*
 * Renders the rule and money limits of the agent editor as two groups of fields. Neither group
 * holds state: values and errors come in with the shared field props, and an edit leaves through
 * onChange as a patch that names just the changed field. The small components at the end bind one
 * form key, or a pair of them, to an input and its error. Hints that depend on other settings are
 * built from the rails and the config, so the user sees the limit that really applies beside the
 * one being typed.
 */
import { type AgentMode, agentCategories } from "#model/agents/agentRecord";
import type { EffectiveAgentRails } from "#model/agents/effectiveAgentRails";
import type { AgentLimit } from "#model/agents/normalizeAgentRules";
import type { AppConfig } from "#model/config/appConfig";
import { SegmentedControl } from "#ui/glass/SegmentedControl";
import { Chips } from "#ui/kit/fields/Chips";
import { DecimalInput } from "#ui/kit/fields/DecimalInput";
import { FieldRow, FormField } from "#ui/kit/fields/FormField";
import { type AgentFieldsProps, type CategoryList, toggleCategory } from "./agentForm";
import { type LimitTexts, minEdgeTexts, modeNote, moneyCapTexts } from "./editorTexts";

interface RuleFieldsProps extends AgentFieldsProps {
  rails: EffectiveAgentRails;
}

interface MoneyFieldsProps extends RuleFieldsProps {
  config: AppConfig;
  /**
   * Picking a mode goes through its own callback instead of onChange, which leaves it to the
   * caller what a switch to live involves.
   */
  onPickMode: (mode: AgentMode) => void;
}

interface LabeledFieldProps extends AgentFieldsProps {
  label: string;
  hint: string;
}

/**
 * One side of a range. The two sides are separate form keys, so either can be left blank without
 * touching the other.
 */
interface RangeEnd {
  field: AgentLimit;
  placeholder: string;
}

const sideOptions = [
  { value: "both", label: "YES and NO" },
  { value: "yes", label: "YES only" },
  { value: "no", label: "NO only" },
] as const;

const modeOptions = [
  { value: "paper", label: "Paper" },
  { value: "live", label: "Live" },
] as const;

/**
 * Rails is taken out of the props first, so that the rest can be spread into the field components,
 * which need the form, its errors and onChange but not the rails.
 */
export function RuleFields({ rails, ...fields }: RuleFieldsProps) {
  const { form, onChange } = fields;
  return (
    <>
      <CategoryChips
        {...fields}
        list="categoriesAllow"
        label="Only these categories"
        hint="None picked = any category."
      />
      <CategoryChips
        {...fields}
        list="categoriesDeny"
        label="Never these categories"
        hint="A market whose Polymarket tags don't map to one of these is refused while either list is set — a guess is not a category."
      />
      <div className="tavrek-agent-limits">
        <RangeField
          {...fields}
          label="Entry price (¢)"
          hint="1–99. What it pays for one share."
          min={{ field: "minPriceCents", placeholder: "min" }}
          max={{ field: "maxPriceCents", placeholder: "max" }}
        />
        <RangeField
          {...fields}
          label="Time to close (hours)"
          hint="e.g. max 48 = only markets closing within two days."
          min={{ field: "minHoursToClose", placeholder: "at least" }}
          max={{ field: "maxHoursToClose", placeholder: "at most" }}
        />
        <FormField label="Sides it may buy" isGroup>
          <SegmentedControl
            options={sideOptions}
            value={form.sides}
            onChange={(sides) => onChange({ sides })}
          />
        </FormField>
        <LimitField {...fields} field="minEdgeCents" label="Minimum edge (¢)" {...minEdgeTexts(rails)} />
        <LimitField
          {...fields}
          field="maxSharesPerMarket"
          label="Max shares in one market"
          placeholder="no limit"
          hint="0 = it may not buy at all."
        />
        <LimitField
          {...fields}
          field="maxOpenPositions"
          label="Max open positions"
          placeholder="no limit"
          hint={`0 = forecasts only. The global cap of ${rails.global.maxOpenPositions} across all agents still applies.`}
        />
      </div>
    </>
  );
}

/**
 * The caps and the mode sit together because the mode decides whether the caps guard real or
 * imaginary money. The mode buttons show the form's value, so a pick becomes visible only once the
 * caller has put it into the form.
 */
export function MoneyFields({ rails, config, onPickMode, ...fields }: MoneyFieldsProps) {
  const { mode } = fields.form;
  // The warning colour follows the agent's own mode alone. An agent set to live is marked even
  // while the app is in Paper; the sentence itself then explains that it trades no real money yet.
  const note = <span className={mode === "live" ? "tavrek-loss" : undefined}>{modeNote(mode, config)}</span>;
  return (
    <div className="tavrek-agent-limits is-money">
      <LimitField
        {...fields}
        field="maxOrderUsd"
        label="Max per order ($)"
        {...moneyCapTexts(rails, "maxOrderUsd")}
      />
      <LimitField
        {...fields}
        field="dailySpendUsd"
        label="Max spend per day ($)"
        {...moneyCapTexts(rails, "dailySpendUsd")}
      />
      <FormField label="Mode" hint={note} isGroup>
        <SegmentedControl options={modeOptions} value={mode} onChange={onPickMode} />
      </FormField>
    </div>
  );
}

/**
 * Serves both category lists. The list name picks the chosen values, the error and the colour, and
 * toggleCategory gets the whole form rather than one list to work out the patch.
 */
function CategoryChips({
  list,
  label,
  hint,
  form,
  errors,
  onChange,
}: LabeledFieldProps & { list: CategoryList }) {
  return (
    <FormField label={label} hint={hint} error={errors[list]} isGroup>
      <Chips
        options={agentCategories}
        chosen={form[list]}
        tone={list === "categoriesAllow" ? "win" : "loss"}
        onToggle={(id) => onChange(toggleCategory(form, list, id))}
      />
    </FormField>
  );
}

/**
 * Binds one limit to one input. The input's text goes into the form as it is, with no parsing or
 * range check here; a problem comes back through the errors under the same key.
 */
function LimitField(props: LabeledFieldProps & LimitTexts & { field: AgentLimit }) {
  const { field, label, hint, placeholder, form, errors, onChange } = props;
  return (
    <FormField label={label} hint={hint} error={errors[field]}>
      <DecimalInput
        value={form[field]}
        placeholder={placeholder}
        ariaLabel={label}
        onChange={(text) => onChange({ [field]: text })}
      />
    </FormField>
  );
}

function RangeField(props: LabeledFieldProps & { min: RangeEnd; max: RangeEnd }) {
  const { min, max, label, hint, form, errors, onChange } = props;
  // Both inputs share one visible label, so the placeholder is added to tell them apart for screen
  // readers, as in "Entry price (¢), min" and "Entry price (¢), max".
  const renderInput = ({ field, placeholder }: RangeEnd) => (
    <DecimalInput
      value={form[field]}
      placeholder={placeholder}
      ariaLabel={`${label}, ${placeholder}`}
      onChange={(text) => onChange({ [field]: text })}
    />
  );
  // There is room for one error under the pair. The lower end's error wins, and the upper end's
  // shows once the lower one has none.
  return (
    <FormField label={label} hint={hint} error={errors[min.field] ?? errors[max.field]} isGroup>
      <FieldRow>
        {renderInput(min)}
        <span className="tavrek-hint">to</span>
        {renderInput(max)}
      </FieldRow>
    </FormField>
  );
}
