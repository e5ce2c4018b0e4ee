import type { DiscoverFilters as Filters } from "#model/engine/terminalMarkets";
import { joinClasses } from "#ui/glass/joinClasses";
import { Card } from "#ui/kit/Card";
import { discoverCategories } from "./discoverColumns";
import { FilterNumberInput } from "./FilterNumberInput";
import { numberFilters, toggleCategory } from "./filterRules";

export interface DiscoverFiltersProps {
  filters: Filters;
  onChange: (filters: Filters) => void;
}

export function DiscoverFilters({ filters, onChange }: DiscoverFiltersProps) {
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
        <div className="tavrek-pair">
          {numberFilters.map(({ key, label }) => (
            <FilterNumberInput
              key={key}
              label={label}
              value={filters[key] ?? null}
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
        <div className="tavrek-chips">
          {discoverCategories.map((category) => {
            const isChosen = filters.categories?.includes(category) === true;
            return (
              <button
                key={category}
                type="button"
                aria-pressed={isChosen}
                className={joinClasses("tavrek-chip", isChosen && "is-on")}
                onClick={() => onChange(toggleCategory(filters, category))}
              >
                {category.charAt(0).toUpperCase() + category.slice(1)}
              </button>
            );
          })}
        </div>
        <button type="button" className="tavrek-link" onClick={() => onChange({})}>
          Clear all filters
        </button>
      </section>
    </Card>
  );
}
