/*
 * Edits the Discover filters: six numeric bounds and a set of categories. The filters belong to
 * the caller, and each edit sends back a whole new object that keeps the other entries. The
 * numeric fields are the exception to that one-way flow: each holds its own text and reads the
 * filter's value only when mounted, so clearing has to rebuild them.
 */
import { useState } from "react";
import type { DiscoverFilters as Filters } from "#model/engine/terminalMarkets";
import { toggleItem } from "#model/values/toggleItem";
import { Card } from "#ui/kit/Card";
import { Chips } from "#ui/kit/fields/Chips";
import { NumberInput } from "#ui/kit/fields/NumberInput";
import { numberText, readNumberField } from "#ui/kit/fields/numberFieldText";
import { discoverCategories } from "./discoverColumns";

export interface DiscoverFiltersProps {
  filters: Filters;
  onChange: (filters: Filters) => void;
}

/**
 * The key type leaves out `categories`, since the fields below handle single numbers. A misspelled
 * key fails to compile, but a filter added to the type and not listed here simply gets no field.
 */
const numberFilters: readonly { key: Exclude<keyof Filters, "categories">; label: string }[] = [
  { key: "minVolume24hUsd", label: "Min 24h volume $" },
  { key: "minLiquidityUsd", label: "Min liquidity $" },
  { key: "minProbability", label: "Min probability ¢" },
  { key: "maxProbability", label: "Max probability ¢" },
  { key: "minHoursToClose", label: "Min hours to close" },
  { key: "maxHoursToClose", label: "Max hours to close" },
];

/**
 * Labels are the ids with the first letter raised: an id "sports" would read "Sports". Other
 * characters stay as they are.
 */
const categoryOptions = discoverCategories.map((id) => ({
  id,
  label: id.charAt(0).toUpperCase() + id.slice(1),
}));

export function DiscoverFilters({ filters, onChange }: DiscoverFiltersProps) {
  const { categories = [] } = filters;
  // Used as the React key of the block of number fields; only the fact that it changes matters.
  const [clearCount, setClearCount] = useState(0);
  const clear = () => {
    // A new key remounts the fields, which then start from the emptied filters. Without it, their
    // old text would stay on screen although the filters were gone.
    setClearCount(clearCount + 1);
    // Drops the categories along with the numbers; the chips follow by themselves, since they are
    // drawn from the props.
    onChange({});
  };
  return (
    <Card className="tavrek-filters">
      <section>
        <h3>
          Numeric — a row whose metric has not arrived is <em>skipped</em>
        </h3>
        <p className="tavrek-hint">
          A threshold on a quantity nobody produced is not a judgement about that market, so it is counted as
          skipped rather than quietly hidden.
        </p>
        <div key={clearCount} className="tavrek-pair">
          {numberFilters.map(({ key, label }) => (
            <FilterNumberInput
              key={key}
              label={label}
              initialValue={filters[key] ?? null}
              onChange={(value) => onChange({ ...filters, [key]: value })}
            />
          ))}
        </div>
      </section>
      <section>
        <h3>
          Category — a row we could not categorise is <em>excluded</em>
        </h3>
        <p className="tavrek-hint">Here you are naming a set, and “we don’t know” is not a member of it.</p>
        <Chips
          options={categoryOptions}
          chosen={categories}
          onToggle={(category) => onChange({ ...filters, categories: toggleItem(categories, category) })}
        />
        <button type="button" className="tavrek-link" onClick={clear}>
          Clear all filters
        </button>
      </section>
    </Card>
  );
}

interface FilterNumberInputProps {
  label: string;
  /**
   * Null means no bound and leaves the field empty. Later changes to this prop don't reach the
   * text, because `useState` uses its argument on the first render alone.
   */
  initialValue: number | null;
  onChange: (value: number | null) => void;
}

/** Keeps the text as typed: written back from its number, "2.0" would lose its decimals on the way to "2.05". */
function FilterNumberInput({ label, initialValue, onChange }: FilterNumberInputProps) {
  const [text, setText] = useState(numberText(initialValue));
  return (
    <label>
      <span className="tavrek-label">{label}</span>
      <NumberInput
        placeholder="any"
        min={0}
        text={text}
        onTextChange={(typed) => {
          // The text is kept exactly as typed while the caller gets the parsed number: "2.0" stays
          // on screen although the filter holds 2. Text that reads as null clears the bound but
          // remains visible.
          setText(typed);
          onChange(readNumberField(typed));
        }}
      />
    </label>
  );
}
