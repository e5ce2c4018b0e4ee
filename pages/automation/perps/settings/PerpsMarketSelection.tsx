import { memo, useState } from "react";
import type { AppConfig } from "#model/config/appConfig";
import type { PerpsCategory } from "#model/engine/perps";
import { clamp } from "#model/values/clamp";
import { toggleItem } from "#model/values/toggleItem";
import { Card } from "#ui/kit/Card";
import { useConfigChange } from "#ui/kit/config/useConfigChange";
import { type ChipOption, Chips } from "#ui/kit/fields/Chips";
import { type Choice, Choices } from "#ui/kit/fields/Choices";
import { blurOnEnter } from "#ui/kit/fields/NumberField";
import { NumberInput } from "#ui/kit/fields/NumberInput";
import { readNumberField } from "#ui/kit/fields/numberFieldText";
import "./perpsSettings.css";

const MAX_MARKETS = 30;

const selectModes: readonly Choice<AppConfig["perpsSelectMode"]>[] = [
  {
    id: "rewards",
    label: "Best rewards",
    hint: "Auto-pick the markets where your quote earns the biggest share of the reward pool (thin books).",
  },
  {
    id: "volume",
    label: "Most volume",
    hint: "Auto-pick the deepest, busiest markets — the most fills per dollar quoted.",
  },
  { id: "manual", label: "Manual", hint: "Quote exactly the markets you tick in the board below." },
];

const perpsCategoryOptions: readonly ChipOption<PerpsCategory>[] = [
  { id: "crypto", label: "Crypto" },
  { id: "index", label: "Indices" },
  { id: "commodity", label: "Commodities" },
  { id: "equity", label: "Stocks" },
];

export const PerpsMarketSelection = memo(function PerpsMarketSelection({ config }: { config: AppConfig }) {
  const change = useConfigChange();
  const toggleCategory = (id: string) =>
    change((newest) => ({ perpsCategories: toggleItem(newest.perpsCategories, id) }));

  return (
    <Card className="perps-panel">
      <div className="perps-selection">
        <h3>Markets</h3>
        <Choices
          isSmall
          choices={selectModes}
          chosen={config.perpsSelectMode}
          onChoose={(perpsSelectMode) => change({ perpsSelectMode })}
        />
        {config.perpsSelectMode === "manual" ? (
          <span className="tavrek-muted">
            {config.perpsMarkets.length} ticked — tick markets in the board below
          </span>
        ) : (
          <>
            <MarketCountField
              count={config.perpsMarketCount}
              onChange={(perpsMarketCount) => change({ perpsMarketCount })}
            />
            <div className="perps-categories">
              From
              <Chips<string>
                isSmall
                options={perpsCategoryOptions}
                chosen={config.perpsCategories}
                onToggle={toggleCategory}
              />
            </div>
          </>
        )}
      </div>
    </Card>
  );
});

/** Stores at every keystroke, and shows the stored count again when it is left or a write fails. */
function MarketCountField({
  count,
  onChange,
}: {
  count: number;
  onChange: (count: number) => Promise<boolean>;
}) {
  const [typed, setTyped] = useState<string | null>(null);
  const store = async (text: string) => {
    setTyped(text);
    const isStored = await onChange(clamp(Math.round(readNumberField(text) ?? 1), 1, MAX_MARKETS));
    if (!isStored) setTyped(null);
  };
  return (
    <div className="perps-market-count">
      top
      <NumberInput
        aria-label="Number of top markets"
        min={1}
        max={MAX_MARKETS}
        text={typed ?? String(count)}
        onTextChange={store}
        onBlur={() => setTyped(null)}
        onKeyDown={blurOnEnter}
      />
    </div>
  );
}
