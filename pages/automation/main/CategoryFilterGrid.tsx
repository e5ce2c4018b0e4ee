import { joinClasses } from "#ui/glass/joinClasses";
import { Card } from "#ui/kit/Card";
import { useConfigChange } from "#ui/kit/config/useConfigChange";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { chipsPatch } from "#ui/kit/settings/settingValues";
import { SpendingChip } from "#ui/kit/spending/SpendingChip";
import { SpendingChoice } from "#ui/kit/spending/SpendingChoice";
import { useConfig } from "#ui/shell/store/useConfig";
import { categoryFilter, marketCategories } from "./categorySettings";

/** A tile for each category of market, lit while the engine may trade it. */
export function CategoryFilterGrid() {
  // The list arrives as a new object with every change of any setting; its text does not.
  const listText = useConfig(({ allowedCategories }) => JSON.stringify(allowedCategories));
  const allowed: string[] | null = JSON.parse(listText);
  const change = useConfigChange();
  const toggle = (id: string | null, isOn = true) =>
    change((newest) => chipsPatch(categoryFilter, id, newest, isOn));

  return (
    <Card>
      <div className="tavrek-card-body tavrek-stack">
        <div className="main-categories-head">
          <p role="status">{describeFilter(allowed)}</p>
          {allowed && (
            <SpendingChoice className="tavrek-btn-quiet" onClick={() => toggle(null)}>
              {categoryFilter.anyLabel}
            </SpendingChoice>
          )}
        </div>
        {/* biome-ignore lint/a11y/useSemanticElements: a fieldset brings a layout of its own */}
        <div role="group" aria-label={categoryFilter.label} className="main-categories">
          {marketCategories.map(({ id, label, icon: Icon }) => {
            const isAllowed = allowed?.includes(id) ?? true;
            return (
              <SpendingChip
                key={id}
                aria-pressed={isAllowed}
                className={joinClasses("tavrek-chip main-category", isAllowed && "is-on")}
                onClick={() => toggle(id, !isAllowed)}
              >
                <Icon className="tavrek-icon" aria-hidden />
                {label}
              </SpendingChip>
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
  if (allowed === null) return "No filter — every category is allowed.";
  if (allowed.length === 0) return "Nothing selected.";
  return `Allowing ${allowed.length} of ${marketCategories.length} categories.`;
}
