/*
 * Shows the market categories as toggle buttons and stores the resulting filter. The setting has
 * three meanings that must stay apart: null is no filter, an empty list blocks every category, and
 * a filled list allows what it names. Clicks do not alter local state; they send a patch, and the
 * tiles change once the configuration does.
 */
import { joinClasses } from "#ui/glass/joinClasses";
import { Card } from "#ui/kit/Card";
import { useConfigChange } from "#ui/kit/config/useConfigChange";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { QuietButton } from "#ui/kit/QuietButton";
import { chipsPatch } from "#ui/kit/settings/settingValues";
import { useConfig } from "#ui/shell/store/useConfig";
import { categoryFilter, marketCategories } from "./categorySettings";

/** A tile for each category of market, lit while the engine may trade it. */
export function CategoryFilterGrid() {
  // The list arrives as a new object with every change of any setting; its text does not.
  const listText = useConfig(({ allowedCategories }) => JSON.stringify(allowedCategories));
  // Null survives the trip through JSON as null, so it is not confused with an empty list.
  const allowed: string[] | null = JSON.parse(listText);
  const change = useConfigChange();
  // The patch is worked out from the newest configuration, not from the list last drawn, so quick
  // clicks add up. A null id stands for “Allow all”.
  const toggle = (id: string | null) => change((newest) => chipsPatch(categoryFilter, id, newest));

  return (
    <Card>
      <div className="tavrek-card-body tavrek-stack">
        <div className="main-categories-head">
          <p role="status">{describeFilter(allowed)}</p>
          {allowed && <QuietButton onClick={() => toggle(null)}>{categoryFilter.anyLabel}</QuietButton>}
        </div>
        {/* biome-ignore lint/a11y/useSemanticElements: a fieldset brings a layout of its own */}
        <div role="group" aria-label={categoryFilter.label} className="main-categories">
          {marketCategories.map(({ id, label, icon: Icon }) => {
            // With no filter the optional call gives undefined, which becomes true. A false from
            // includes is kept, as ?? replaces just null and undefined.
            const isAllowed = allowed?.includes(id) ?? true;
            return (
              <button
                key={id}
                type="button"
                aria-pressed={isAllowed}
                className={joinClasses("tavrek-chip main-category", isAllowed && "is-on")}
                onClick={() => toggle(id)}
              >
                <Icon className="tavrek-icon" aria-hidden />
                {label}
              </button>
            );
          })}
        </div>
        {allowed?.length === 0 && (
          <NoticeBox tone="bad">
            <b>The bot will not trade.</b> An empty list means every signal is skipped. Pick at least one
            category, or choose “Allow all”.
          </NoticeBox>
        )}
      </div>
    </Card>
  );
}

function describeFilter(allowed: string[] | null): string {
  // Null has to be ruled out before the length is read.
  if (allowed === null) return "No filter — every category is allowed.";
  if (allowed.length === 0) return "Nothing selected.";
  return `Allowing ${allowed.length} of ${marketCategories.length} categories.`;
}
